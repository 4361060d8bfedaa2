/*
 * Shows the models of the chosen provider, or one line saying why they can't be shown. Body goes
 * through the obstacles in a fixed order: no usable provider, no saved key, loading, then whatever
 * findProblem reads from the reply. Only when all of these are passed does ModelChoice get the
 * list, and a choice goes straight to the caller through onSelect.
 */
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { SettingsCard } from '@/ui/settings/SettingsCard';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { ModelChoice } from './ModelChoice';
import { findProvider, providerLabel } from './providers';
import { type AiModelsResponse, useAIModels } from './useAIModels';

type Props = {
  provider: string;
  model: string;
  /** False for a new account, whose record names a provider that nobody has chosen. */
  isChosen: boolean;
  /** Models are loaded with the stored key. A key that has just been typed must be saved first. */
  isKeyStored: boolean;
  onSelect: (id: string) => void;
};

export function AiModelList(props: Props) {
  return (
    <SettingsCard>
      <AppText variant="row" accessibilityRole="header">
        Модель
      </AppText>
      <Body {...props} />
    </SettingsCard>
  );
}

function Body({ provider, isChosen, model, isKeyStored, onSelect }: Props) {
  const { ink } = useAppTheme();
  // A retired provider counts as offered here, because findProvider searches the full list:
  // openrouter passes, groq doesn't.
  const isOffered = findProvider(provider) !== undefined;
  const isAsked = isOffered && isKeyStored;
  // The hook stands above the early returns, since React needs the same hooks on every render;
  // isAsked is what holds the request back.
  const { data, isFetching, isError, refetch } = useAIModels(provider, isAsked);
  const label = providerLabel(provider);

  if (!isOffered && !isChosen) {
    return <AppText tone="sub">Чтобы подключить ИИ, выберите провайдера выше.</AppText>;
  }
  if (!isOffered) {
    const text = `Выбран провайдер «${label}», он больше не доступен в приложении. Выберите другой выше.`;
    return <AppText tone="sub">{text}</AppText>;
  }
  if (!isKeyStored) return <AppText tone="sub">Сохраните ключ, чтобы загрузить модели.</AppText>;
  // Refetches count too, so pressing the link below replaces the old result with the spinner.
  if (isFetching) {
    return (
      <View style={styles.line}>
        <ActivityIndicator size="small" color={ink.accent} />
        <AppText tone="sub" style={styles.label}>
          {`Загружаем модели ${label}…`}
        </AppText>
      </View>
    );
  }
  const problem = findProblem(data, isError, provider);
  if (problem) {
    return (
      <>
        <AppText tone={problem.isFault ? 'err' : 'sub'}>{problem.text}</AppText>
        {problem.canRetry && (
          <AppLink
            title={problem.isFault ? 'Повторить' : 'Обновить список'}
            accessibilityLabel={`${problem.isFault ? 'Повторить загрузку моделей' : 'Обновить список моделей'} ${providerLabel(provider)}`}
            onPress={() => void refetch()}
          />
        )}
      </>
    );
  }
  return (
    // Each provider's list scrolls to its own chosen model.
    <ModelChoice key={provider} models={data?.models ?? []} model={model} onSelect={onSelect} />
  );
}

/**
 * A fault is drawn in the error tone and its link offers to repeat; a problem that isn't one gets
 * the quiet tone and, if canRetry is set, a link to refresh the list.
 */
type Problem = { text: string; isFault?: boolean; canRetry?: boolean };

function findProblem(
  data: AiModelsResponse | undefined,
  isError: boolean,
  provider: string,
): Problem | undefined {
  const label = providerLabel(provider);
  // A missing key is tested before the general failure, so that even a reply with an error text is
  // shown quietly and without a link.
  if (data?.code === 'missing_key') {
    const text = `Добавьте и сохраните API-ключ ${label}, чтобы загрузить модели.`;
    return { text: data.error || text };
  }
  // A reply that names another provider is not shown as this one's models.
  if (data?.provider && data.provider !== provider) {
    return { text: `Сохраните ключ, чтобы загрузить модели ${label}.` };
  }
  // An absent ok is no failure, hence the comparison with false. isError is needed beside the
  // data, which outlives a failed refetch.
  if (isError || !data || data.ok === false || data.error) {
    const text = `Не удалось загрузить модели ${label}. Проверьте соединение и повторите.`;
    // With a refused key the same request would be refused again, so no link is offered.
    const isKeyRefused = data?.code === 'invalid_key' || data?.code === 'access_denied';
    return { text: data?.error || text, isFault: true, canRetry: !isKeyRefused };
  }
  if (data.models.length === 0) return { text: `Модели ${label} не найдены.`, canRetry: true };
  return undefined;
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  label: { flexShrink: 1 },
});
