import { StyleSheet, View } from 'react-native';
import { SetupCard } from '@/connect/SetupCard';
import { useActiveGroup } from '@/core/community/activeGroup';
import { useSettings } from '@/core/settings/settings';
import { setupStatus } from '@/core/vkSetup/setupStatus';
import { useHasTeamGarage } from '@/garage/data/scope/useHasTeamGarage';
import { fireSettingsTab } from '@/navigation/navigationEvents';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { TeamInvitationsBanner } from '@/team/inbox/TeamInvitationsBanner';
import { AppCard } from '@/ui/kit/AppCard';
import { SettingsLoading } from '@/ui/settings/SettingsLoading';
import { Skeleton } from '@/ui/skeletons/Skeleton';
import { Spacing } from '@/ui/tokens';
import { homeName } from '../homeName';
import { homeStyles } from '../homeStyles';
import { CommunityKeyCard } from './CommunityKeyCard';
import { FirstPostCard } from './FirstPostCard';
import { useFirstPostPending } from './useFirstPostPending';
import { useVkTokenAlert } from './useVkTokenAlert';
import { VkTokenBanner } from './VkTokenBanner';

/** Shows what is missing before posts can be published, and the active community. */
export function HomeSetup() {
  const { data: settings } = useSettings({ snapshot: true });
  const { activeGroup } = useActiveGroup();
  const { goToTab } = useNavigationActions();
  const { alert, dismiss } = useVkTokenAlert();
  const isFirstPostPending = useFirstPostPending(settings?.id, settings?.created_at);
  if (!settings) return <SettingsLoading skeleton={<CommunitySkeleton />} isInline />;

  const { personalKey, personalKeyBroken } = setupStatus(settings);
  const community = activeGroup ?? settings.groups[0];
  const isHintShown = isFirstPostPending && personalKey && !personalKeyBroken && community;

  function fixLogin() {
    fireSettingsTab('settings', { focus: 'vk_token' });
    goToTab('settings');
  }

  return (
    <>
      {alert && <VkTokenBanner alert={alert} onFix={fixLogin} onDismiss={dismiss} />}
      <TeamInvitationsBanner />
      <ConnectionCard hasOwn={settings.groups.length > 0} />
      {isHintShown && (
        <FirstPostCard settingsId={settings.id} communityName={homeName(community)} />
      )}
      {activeGroup ? (
        <CommunityKeyCard community={activeGroup} settings={settings} />
      ) : (
        // For a moment after the very first load none is active yet.
        community && <CommunitySkeleton />
      )}
    </>
  );
}

/** Who edits for a team and has no community of his own needs no VK login: he works in the team's garage. */
function ConnectionCard({ hasOwn }: { hasOwn: boolean }) {
  const isInTeam = useHasTeamGarage(!hasOwn);
  if (hasOwn || isInTeam === false) return <SetupCard style={homeStyles.card} />;
  if (isInTeam) return null;
  // It keeps its room, so that the links below stay where they are.
  return (
    <View aria-hidden pointerEvents="none" style={styles.unknown}>
      <SetupCard style={homeStyles.card} />
    </View>
  );
}

const CommunitySkeleton = () => (
  <AppCard aria-hidden style={[homeStyles.card, styles.community]}>
    <Skeleton width={120} height={16} />
    <Skeleton width={80} height={12} />
  </AppCard>
);

const styles = StyleSheet.create({
  unknown: { opacity: 0 },
  // As high as the card that takes its place, so that the links below stay where they are.
  community: { height: 62, alignItems: 'center', justifyContent: 'center', gap: Spacing.sm },
});
