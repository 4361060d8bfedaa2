import Send from 'lucide-react-native/icons/send';
import X from 'lucide-react-native/icons/x';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { SetupCard } from '@/connect/SetupCard';
import { useActiveGroup } from '@/core/community/activeGroup';
import { quoteName } from '@/core/community/communityNames';
import { useSettings } from '@/core/settings/settings';
import { setupStatus } from '@/core/vkSetup/setupStatus';
import { useHasTeamGarage } from '@/garage/data/scope/useHasTeamGarage';
import {
  isFirstPostDone,
  markFirstPostDone,
  onFirstPostMarked,
} from '@/garage/data/writes/firstPost';
import { fireSettingsTab } from '@/navigation/navigationEvents';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { serviceNow } from '@/records/serviceClock';
import { TeamInvitationsBanner } from '@/team/inbox/TeamInvitationsBanner';
import { AppButton } from '@/ui/kit/AppButton';
import { AppCard } from '@/ui/kit/AppCard';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { SettingsLoading } from '@/ui/settings/SettingsLoading';
import { Skeleton } from '@/ui/skeletons/Skeleton';
import { Spacing } from '@/ui/tokens';
import { homeName } from '../homeName';
import { homeStyles } from '../homeStyles';
import { CommunityKeyCard } from './CommunityKeyCard';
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

const FIRST_POST_WINDOW_DAYS = 30;
const DAY_MS = 86_400_000;

/** Whether a new account has yet to make its first post. */
function useFirstPostPending(
  settingsId: string | undefined,
  createdAt: string | undefined,
): boolean {
  const [isPending, setIsPending] = useState(false);
  useEffect(() => {
    setIsPending(false);
    const age = (serviceNow() - Date.parse(createdAt ?? '')) / DAY_MS;
    if (!settingsId || !(age <= FIRST_POST_WINDOW_DAYS)) return;
    let isCurrent = true;
    const check = async () => {
      const isDone = await isFirstPostDone(settingsId);
      if (isCurrent) setIsPending(!isDone);
    };
    void check();
    const stop = onFirstPostMarked(check);
    return () => {
      isCurrent = false;
      stop();
    };
  }, [settingsId, createdAt]);
  return isPending;
}

/** How long a newcomer waits for an answer about his teams before he sees how to begin. */
const TEAMS_WAIT_MS = 2000;

/** Who edits for a team and has no community of his own needs no VK login: he works in the team's garage. */
function ConnectionCard({ hasOwn }: { hasOwn: boolean }) {
  const [hasWaited, setHasWaited] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setHasWaited(true), TEAMS_WAIT_MS);
    return () => clearTimeout(timer);
  }, []);
  const isInTeam = useHasTeamGarage(!hasOwn) ?? (hasWaited ? false : undefined);
  if (hasOwn || isInTeam === false) return <SetupCard style={homeStyles.card} />;
  if (isInTeam) return null;
  // It keeps its room, so that the links below stay where they are.
  return (
    <View aria-hidden pointerEvents="none" style={styles.unknown}>
      <SetupCard style={homeStyles.card} />
    </View>
  );
}

type FirstPostProps = { settingsId: string; communityName: string };

/** Shows a new account the two ways to a first post. */
function FirstPostCard({ settingsId, communityName }: FirstPostProps) {
  const { setPendingDraft, goToTab } = useNavigationActions();

  function write() {
    setPendingDraft({ text: '' });
    goToTab('garage');
  }

  return (
    <AppCard style={homeStyles.card}>
      <View style={homeStyles.head}>
        <AppIcon icon={Send} tone="accent" />
        <AppText variant="heading" accessibilityRole="header" style={homeStyles.title}>
          Сделайте первый пост
        </AppText>
        <IconButton
          icon={X}
          size="sm"
          tone="sub"
          label="Скрыть подсказку"
          onPress={() => markFirstPostDone(settingsId)}
          style={homeStyles.close}
        />
      </View>
      <AppText style={homeStyles.text}>
        {`${quoteName(communityName)} подключено. «Написать пост» — свой текст и фото. Или вставьте ссылку на пост ВК или Telegram в поле ниже и нажмите «В\u00A0VK».`}
      </AppText>
      <AppText tone="sub">Ключ сообщества для публикации не нужен.</AppText>
      <AppButton title="Написать пост" onPress={write} />
    </AppCard>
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
