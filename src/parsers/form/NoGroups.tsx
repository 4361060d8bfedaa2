import { ActivityIndicator } from 'react-native';
import { useSettings } from '@/core/settings/settings';
import { AppText } from '@/ui/kit/AppText';
import { RefreshProblem } from '@/ui/list/RefreshProblem';
import { useQueryProblem } from '@/ui/list/useQueryProblem';
import { useAppTheme } from '@/ui/ThemeProvider';

/** In place of the communities to choose from: there are none, or they aren't loaded. */
export function NoGroups() {
  const { ink } = useAppTheme();
  const settings = useSettings({ snapshot: true });
  const { problem, retry } = useQueryProblem(settings);
  if (settings.data) return <AppText tone="sub">Нет групп. Добавьте в Настройках.</AppText>;
  if (problem !== null) return <RefreshProblem text={problem} onRetry={retry} />;
  return <ActivityIndicator accessibilityLabel="Загрузка" color={ink.accent} />;
}
