import { isCancel } from 'axios';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { SetupCard } from '@/connect/SetupCard';
import { useActiveGroup } from '@/core/community/activeGroup';
import { missingConnection } from '@/core/connection/missingConnection';
import { setupStatus } from '@/core/connection/setupStatus';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { useSettings } from '@/core/settings/settings';
import { fireSettingsTab } from '@/navigation/buses';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { RefreshProblem } from '@/ui/list/RefreshProblem';
import { Spacing } from '@/ui/tokens';
import { homeName } from '../homeName';
import { CommunityKeyCard } from './CommunityKeyCard';
import { FirstPostCard } from './FirstPostCard';
import { useFirstPostPending } from './useFirstPostPending';
import { useVkTokenAlert } from './useVkTokenAlert';
import { VkTokenBanner } from './VkTokenBanner';

/** What is still missing before posts can go out, one thing at a time, and where they go. */
export function HomeSetup() {
  const { data: settings } = useSettings({ snapshot: true });
  const { activeGroup } = useActiveGroup();
  const { goToTab } = useNavigationActions();
  const { alert, dismiss } = useVkTokenAlert();
  const isFirstPostPending = useFirstPostPending(settings?.id, settings?.created_at);
  if (!settings) return <SettingsProblem />;

  const { personalKey, personalKeyBroken } = setupStatus(settings);
  const community = activeGroup ?? settings.groups[0];
  const isStepMissing = personalKeyBroken || missingConnection(settings) !== null;
  const isHintShown = isFirstPostPending && personalKey && !personalKeyBroken && community;

  function fixLogin() {
    fireSettingsTab('settings', { focus: 'vk_token' });
    goToTab('settings');
  }

  return (
    <>
      {alert && <VkTokenBanner alert={alert} onFix={fixLogin} onDismiss={dismiss} />}
      {/* The alert leads to the same login. */}
      {isStepMissing && alert?.action !== 'login' && (
        <View style={styles.step}>
          <SetupCard />
        </View>
      )}
      {isHintShown && (
        <FirstPostCard settingsId={settings.id} communityName={homeName(community)} />
      )}
      <CommunityKeyCard settings={settings} isKeyForLater={Boolean(isHintShown)} />
    </>
  );
}

/** Why there is nothing here yet, on the first start without a connection. */
function SettingsProblem() {
  const { error, refetch } = useSettings({ snapshot: true });
  // Each new try forgets why the one before has failed.
  const [last, setLast] = useState(error);
  if (error && error !== last) setLast(error);
  if (!last || isCancel(last)) return null;
  return <RefreshProblem text={extractErrorMessage(last)} onRetry={() => void refetch()} />;
}

const styles = StyleSheet.create({
  step: { marginHorizontal: Spacing.lg, marginBottom: Spacing.md },
});
