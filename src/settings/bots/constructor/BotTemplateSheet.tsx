import { useQuery } from '@tanstack/react-query';
import { StyleSheet } from 'react-native';
import type { BotScenario, BotTemplate } from '@/records/bot/botScenario';
import { getKnown } from '@/records/recordReader';
import { AppRow } from '@/ui/kit/AppRow';
import { AppText } from '@/ui/kit/AppText';
import { ErrorBanner } from '@/ui/list/ErrorBanner';
import { ValueSheet } from '@/ui/sheets/ValueSheet';
import { Spacing } from '@/ui/tokens';
import { botTemplatesQuery } from '../data/botRequests';

const descriptions: Record<BotTemplate, string> = {
  ad: 'Материалы, дата и данные для маркировки',
  news: 'Новость с фотографиями',
  listing: 'Объявление от подписчика',
  order: 'Вопросы для записи или заказа',
  faq: 'Готовые ответы на частые вопросы',
  partner: 'Предложения о сотрудничестве',
  custom: 'Свои вопросы',
};

type Props = {
  isOpen: boolean;
  /** A bot can have only one advertising request. */
  hasAd: boolean;
  onClose: () => void;
  onPick: (template: BotScenario) => void;
};

export function BotTemplateSheet({ isOpen, onClose, ...list }: Props) {
  return (
    <ValueSheet value={isOpen || null} onClose={onClose}>
      {() => (
        <>
          <AppText variant="heading" accessibilityRole="header" style={styles.title}>
            Выберите шаблон
          </AppText>
          <Templates
            {...list}
            onPick={(template) => {
              onClose();
              list.onPick(template);
            }}
          />
        </>
      )}
    </ValueSheet>
  );
}

function Templates({ hasAd, onPick }: Pick<Props, 'hasAd' | 'onPick'>) {
  const { data, error, refetch, isFetching } = useQuery(botTemplatesQuery);
  if (!data) {
    return error && !isFetching ? (
      <ErrorBanner message="Не удалось загрузить шаблоны" onRetry={() => void refetch()} />
    ) : (
      <AppText tone="sub">Загружаем шаблоны…</AppText>
    );
  }
  return data.map((template) => {
    const isTaken = hasAd && template.template === 'ad';
    return (
      <AppRow
        key={template.id}
        nested
        title={[template.emoji, template.label].filter(Boolean).join(' ')}
        subtitle={
          isTaken ? 'Рекламная кнопка уже добавлена' : getKnown(descriptions, template.template)
        }
        disabled={isTaken}
        onPress={() => onPick(template)}
      />
    );
  });
}

const styles = StyleSheet.create({ title: { marginBottom: Spacing.sm } });
