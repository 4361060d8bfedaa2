import { ActivityIndicator } from 'react-native';
import { useSettings } from '@/core/settings/settings';
import { AppText } from '@/ui/kit/AppText';
import { SettingsLoading } from '@/ui/settings/SettingsLoading';
import { useAppTheme } from '@/ui/ThemeProvider';

/** In place of the communities to choose from: there are none, or they aren't loaded. */
export function NoGroups() {
  const { ink } = useAppTheme();
  const isLoaded = useSettings({ snapshot: true }).data !== undefined;
  if (isLoaded) return <AppText tone="sub">Нет групп. Добавьте в Настройках.</AppText>;
  const spinner = <ActivityIndicator accessibilityLabel="Загрузка" color={ink.accent} />;
  return <SettingsLoading skeleton={spinner} isInline />;
}
