import LogIn from 'lucide-react-native/icons/log-in';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ServerOverrideSection } from '@/connect/server/ServerOverrideSection';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { vkAuthState } from '@/core/vkSetup/vkAuthState';
import { shortName } from '@/settings/vkLogin/shortName';
import { AppLink } from '@/ui/kit/AppLink';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { ErrorBanner } from '@/ui/list/ErrorBanner';
import { Spacing } from '@/ui/tokens';
import { useSettingsForm } from '../form/SettingsFormProvider';
import type { HubFacts, SettingsPage, SettingsPageProps } from '../SettingsPage';
import { SettingsSubScreen } from '../SettingsSubScreen';
import { PushDiagnosticsSection } from './PushDiagnosticsSection';
import { shareLog } from './shareLog';
import { VkLoginSection } from './VkLoginSection';

/** For looking into pushes that don't arrive; nobody else is helped by it. */
const SHOW_PUSH_DIAGNOSTICS = false;

export const vkLoginPage: SettingsPage = {
  route: 'vk_key',
  title: 'Вход ВКонтакте',
  icon: LogIn,
  summary: vkKeySummary,
  // Behind it lies the way to another server, which is needed most when nothing can be loaded.
  isIndependent: true,
  Screen: VkKeyScreen,
};

export function vkKeySummary({ settings }: Pick<HubFacts, 'settings'>): string {
  if (!settings) return 'Лог ошибок, адрес сервера';
  const name = shortName(settings.vk_auth?.name ?? '');
  return {
    none: 'Не подключено',
    legacy: 'Войдите через ВКонтакте',
    relogin: 'Доступ истёк — войдите снова',
    invalid: 'Доступ истёк — войдите снова',
    blocked: 'Страница приостановлена',
    vkid: name ? `Вошли как ${name}` : 'Вошли через ВКонтакте',
  }[vkAuthState(settings)];
}

/** The user's own VK page, and what support asks for. */
function VkKeyScreen({ title, onBack }: SettingsPageProps) {
  const { settings, error, reload } = useSettingsForm();
  const [isServerShown, setIsServerShown] = useState(false);
  return (
    <SettingsSubScreen title={title} onBack={onBack} topic="vk_token" keyboard>
      {settings ? (
        <VkLoginSection />
      ) : (
        <ErrorBanner message={extractErrorMessage(error)} onRetry={reload} />
      )}
      <SectionLabel>Служебное</SectionLabel>
      <View style={styles.service}>
        <AppLink
          title="Лог ошибок"
          variant="note"
          tone="sub"
          onPress={() => void shareLog()}
          onLongPress={() => setIsServerShown(!isServerShown)}
          delayLongPress={500}
          style={styles.log}
        />
      </View>
      {isServerShown && <ServerOverrideSection />}
      {SHOW_PUSH_DIAGNOSTICS && <PushDiagnosticsSection />}
    </SettingsSubScreen>
  );
}

const styles = StyleSheet.create({
  service: { marginHorizontal: Spacing.lg },
  log: { alignSelf: 'center' },
});
