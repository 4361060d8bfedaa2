import { StyleSheet, View } from 'react-native';
import { useClearBotAnswers } from '@/garage/data/writes/useClearBotAnswers';
import type { GarageItem } from '@/records/posts/garage';
import { AppButton } from '@/ui/kit/AppButton';
import { AppCard } from '@/ui/kit/AppCard';
import { AppText } from '@/ui/kit/AppText';
import { showConfirm } from '@/ui/showConfirm';
import { Spacing } from '@/ui/tokens';
import { PostNote } from './PostNote';

const QUESTION = {
  title: 'Удалить ответы из бота?',
  message: 'Ответы удалятся безвозвратно. Текст и материалы записи сохранятся.',
  yes: 'Удалить ответы',
  isDestructive: true,
};

/** What a community's bot has asked the advertiser, until the user deletes it. */
export function GarageBotAnswers({ item }: { item: GarageItem }) {
  const { canClear, mutate, isPending, isSuccess } = useClearBotAnswers();
  const answers = isSuccess ? [] : (item.bot_answers ?? []);
  if (!canClear) return null;

  async function askToDelete() {
    if (await showConfirm(QUESTION)) mutate(item.id);
  }

  return (
    <>
      {answers.length > 0 && (
        <AppCard>
          <AppText variant="heading" accessibilityRole="header">
            Ответы из бота
          </AppText>
          {answers.map(({ question, answer }, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: a bot can ask the same twice.
            <View key={index} style={styles.answer}>
              <AppText variant="note" tone="sub">
                {question}
              </AppText>
              <AppText selectable>{answer}</AppText>
            </View>
          ))}
          <AppButton
            title="Удалить ответы"
            variant="danger"
            loading={isPending}
            onPress={() => void askToDelete()}
          />
        </AppCard>
      )}
      {item.bot_advertiser_incomplete && (
        <PostNote text="Нет ИНН/названия — маркировка не пройдёт, уточните" tone="warn" />
      )}
    </>
  );
}

const styles = StyleSheet.create({ answer: { gap: Spacing.xs } });
