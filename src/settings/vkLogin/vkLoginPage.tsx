import LogIn from 'lucide-react-native/icons/log-in';
import { useState } from 'react';
import { Share, StyleSheet, View } from 'react-native';
import { logFailure, readLog } from '@/core/errors/localLog';
import { vkAuthState } from '@/core/vkSetup/vkAuthState';
import { ServerOverrideSection } from '@/signin/ServerOverrideSection';
import { shortName } from '@/ui/format/shortName';
import { AppLink } from '@/ui/kit/AppLink';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { Spacing } from '@/ui/tokens';
import { useSettingsForm } from '../form/SettingsFormProvider';
import { SettingsPlaceholder } from '../hub/SettingsPlaceholder';
import type { HubFacts, SettingsPage, SettingsPageProps } from '../SettingsPage';
import { SettingsSubScreen } from '../SettingsSubScreen';
import { PushDiagnosticsSection } from './PushDiagnosticsSection';
import { VkLoginSection } from './VkLoginSection';

/** Turn on to find out why pushes don't arrive; users have no need of it. */
const SHOW_PUSH_DIAGNOSTICS = false;

export const vkLoginPage: SettingsPage = {
  route: 'vk_key',
  title: 'Вход ВКонтакте',
  icon: LogIn,
  summary: summarizeVkLogin,
  // The page also changes the server's address, which is needed most when nothing can be loaded.
  isIndependent: true,
  Screen: VkLoginScreen,
};

function summarizeVkLogin({ settings }: Pick<HubFacts, 'settings'>): string {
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

/**
 * Connects the user's VK page. Below it are the log that support asks for and, after a long press on it,
 * the server's address.
 */
function VkLoginScreen({ title, onBack }: SettingsPageProps) {
  const { settings } = useSettingsForm();
  const [isServerShown, setIsServerShown] = useState(false);
  return (
    <SettingsSubScreen title={title} onBack={onBack} topic="vk_token" keyboard>
      {settings ? <VkLoginSection /> : <SettingsPlaceholder />}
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
      <View style={!isServerShown && styles.hidden}>
        <ServerOverrideSection />
      </View>
      {SHOW_PUSH_DIAGNOSTICS && <PushDiagnosticsSection />}
    </SettingsSubScreen>
  );
}

/** Android limits the size of a shared text, and the newest lines tell what went wrong. */
const SHARED_LENGTH = 100_000;

async function shareLog(): Promise<void> {
  const log = await readLog();
  await Share.share({ message: log.slice(-SHARED_LENGTH), title: 'Razude crash log' }).catch(
    (error: Error) => logFailure('Log not shared:', error),
  );
}

const styles = StyleSheet.create({
  service: { marginHorizontal: Spacing.lg },
  log: { alignSelf: 'center' },
  hidden: { display: 'none' },
});
