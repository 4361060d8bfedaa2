import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { useDeferredValue } from 'react';
import { StyleSheet, View } from 'react-native';
import { useActiveGroup } from '@/core/community/activeGroup';
import { useTabNavigation } from '@/navigation/TabNavigationContext';
import type { GroupEntry, Settings } from '@/records/settings/settings';
import { pluralize } from '@/ui/format/formatNumber';
import { AppCard } from '@/ui/kit/AppCard';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { Spacing } from '@/ui/tokens';
import { useGroupInfo } from '@/vk/community';
import { useAdminVkApi } from '@/vk/useAdminVkApi';
import { homeName } from '../homeName';
import { homeStyles } from '../homeStyles';
import { homeCommunityChosen } from '../links/homeCommunityChosen';
import { CommunityKeyHint } from './CommunityKeyHint';

type Props = { community: GroupEntry; settings: Settings };

/** Shows the active community, with arrows that switch to the others. */
export function CommunityKeyCard({ community, settings }: Props) {
  const { groups, setActiveGroupId } = useActiveGroup();
  const name = homeName(community);
  const status = useMembersText(community, settings);
  const index = groups.indexOf(community);
  const neighbour = (step: number) => groups[(index + step + groups.length) % groups.length];

  const renderArrow = (step: -1 | 1) => {
    const next = neighbour(step);
    if (groups.length < 2 || !next) return null;
    return (
      <IconButton
        icon={step < 0 ? ChevronLeft : ChevronRight}
        tone="accent"
        label={step < 0 ? 'Предыдущее сообщество' : 'Следующее сообщество'}
        accessibilityHint={`Сделать активным: ${homeName(next)}`}
        // Debounced: leafing through the communities sends only the last choice.
        onPress={() => {
          setActiveGroupId(next.group_id, { debounceMs: 1000, notify: false });
          homeCommunityChosen.fire(next);
        }}
      />
    );
  };

  return (
    <AppCard style={[homeStyles.card, styles.card]}>
      <View style={homeStyles.head}>
        {renderArrow(-1)}
        <View
          accessible
          accessibilityRole="header"
          accessibilityLabel={`Активное сообщество: ${name}. ${status}`}
          accessibilityLiveRegion="polite"
          style={styles.middle}
        >
          <AppText variant="heading" numberOfLines={2} centred>
            {name}
          </AppText>
          <AppText variant="note" tone="sub">
            {status}
          </AppText>
        </View>
        {renderArrow(1)}
      </View>
      {!community.community_token && <CommunityKeyHint groupId={community.group_id} name={name} />}
    </AppCard>
  );
}

/** The number of the community's members. VK is asked only while the home tab is shown. */
function useMembersText(community: GroupEntry, settings: Settings): string {
  const vk = useAdminVkApi();
  const { activeTabKey } = useTabNavigation();
  // The request waits until the first screen is shown.
  const isScreenReady = useDeferredValue(true, false);
  const hasKey = Boolean(community.community_token);
  const isLoginWorking = Boolean(settings.vk_token) && !settings.vk_token_invalid_at;
  const isEnabled = hasKey && isLoginWorking && isScreenReady && activeTabKey === 'home';
  const { data, isError } = useGroupInfo(isEnabled ? vk : undefined, community.group_id);
  return membersText({ hasKey, isLoginWorking, isFailed: isError, info: data });
}

const UNKNOWN = 'Количество участников недоступно';

type MembersInput = {
  hasKey: boolean;
  isLoginWorking: boolean;
  isFailed: boolean;
  /** VK's reply, once there is one. */
  info: { members_count?: number } | undefined;
};

/** The line under the name of the active community. */
function membersText({ hasKey, isLoginWorking, isFailed, info }: MembersInput): string {
  if (!hasKey) return 'Нет ключа';
  if (!isLoginWorking) return UNKNOWN;
  if (!info) return isFailed ? UNKNOWN : 'Участники: …';
  const { members_count: count } = info;
  if (count === undefined || !Number.isInteger(count) || count < 0) return UNKNOWN;
  return pluralize(count, 'участник', 'участника', 'участников');
}

const styles = StyleSheet.create({
  card: { paddingVertical: Spacing.sm, paddingHorizontal: Spacing.sm },
  middle: { flex: 1, alignItems: 'center', gap: 2, paddingVertical: Spacing.xs },
});
