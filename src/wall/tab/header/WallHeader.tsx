import ArrowUp from 'lucide-react-native/icons/arrow-up';
import EllipsisVertical from 'lucide-react-native/icons/ellipsis-vertical';
import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { useCommunityKeyPrompt } from '@/connect/key/useCommunityKeyPrompt';
import { useActiveGroup } from '@/core/community/activeGroup';
import { useOnlineSwitch } from '@/messages/data/onlineStatus';
import { useFontScale } from '@/platform/screen/fontScale';
import { GroupPickerSheet } from '@/post/group/GroupPickerSheet';
import { useVkStats } from '@/stats/data/useVkStats';
import { groupDigits } from '@/ui/format/formatNumber';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { GroupChip } from '@/ui/kit/GroupChip';
import { IconButton } from '@/ui/kit/IconButton';
import { ToggleSwitch } from '@/ui/kit/ToggleSwitch';
import type { BottomSheetHandle } from '@/ui/sheets/AppBottomSheet';
import { Spacing } from '@/ui/tokens';
import { useGroupInfo } from '@/vk/community';
import { useAdminVkApi } from '@/vk/useAdminVkApi';
import { HeaderBadges } from './HeaderBadges';

/** Leaves room for the member count and the switch. A truncated name is fine: every post shows it in full. */
const CHIP_WIDTH = 152;

type Props = { groupId: string; onMenu: () => void; onTop: () => void };

/** The header of the wall: community, member count, badges and the "online" switch. */
export function WallHeader({ groupId, onMenu, onTop }: Props) {
  const fontScale = useFontScale();
  return (
    <View style={styles.header}>
      <View style={styles.row}>
        <AppText accessibilityRole="header" variant="title">
          Стена
        </AppText>
        <HeaderBadges groupId={groupId} />
        <View style={styles.end}>
          <IconButton icon={ArrowUp} label="К началу стены" onPress={onTop} />
          <IconButton icon={EllipsisVertical} label="Действия со стеной" onPress={onMenu} />
        </View>
      </View>
      <View style={[styles.row, styles.wrapped]}>
        <View style={{ maxWidth: CHIP_WIDTH * fontScale }}>
          <GroupSelector />
        </View>
        <MemberCount groupId={groupId} />
        <View style={styles.end}>
          <OnlineSwitch groupId={groupId} />
        </View>
      </View>
    </View>
  );
}

/** Shows and switches the active community; hidden if there is only one. */
function GroupSelector() {
  const { groups, activeGroup } = useActiveGroup();
  const sheet = useRef<BottomSheetHandle>(null);
  if (groups.length <= 1) return null;
  const name = activeGroup?.display_name ?? 'Группа';
  return (
    <>
      <GroupChip
        name={name}
        label={`Сменить сообщество: ${name}`}
        onPress={() => sheet.current?.present()}
      />
      <GroupPickerSheet ref={sheet} />
    </>
  );
}

/** The number of members, and how many joined and left today. */
function MemberCount({ groupId }: { groupId: string }) {
  const { data: info } = useGroupInfo(useAdminVkApi(), groupId);
  const { data: stats } = useVkStats(groupId, 1);
  const { subscribed: joined = 0, unsubscribed: left = 0 } = stats?.totals ?? {};
  const members = info?.members_count;
  const count = members === undefined ? '…' : groupDigits(members);
  const change = joined > 0 || left > 0;
  return (
    <AppText
      variant="note"
      tone="sub"
      numberOfLines={1}
      accessibilityLabel={`Участники: ${count}${change ? `, сегодня вступило: ${joined}, вышло: ${left}` : ''}`}
      style={styles.count}
    >
      {change ? `${count} (↑${joined} ↓${left})` : count}
    </AppText>
  );
}

/** Switches the community's "online" status, which promises quick replies to its messages. */
function OnlineSwitch({ groupId }: { groupId: string }) {
  const { value, toggle, error, retry } = useOnlineSwitch(groupId, useCommunityKeyPrompt());
  if (error) {
    return (
      <AppLink
        title="Онлайн? Узнать"
        accessibilityLabel={`${error}. Повторить`}
        variant="note"
        onPress={retry}
        style={styles.unknown}
      />
    );
  }
  return (
    <View style={styles.online}>
      <AppText variant="note" tone="sub">
        Онлайн
      </AppText>
      <ToggleSwitch
        value={value}
        onValueChange={(enable) => void toggle(enable)}
        accessibilityLabel="Сообщество онлайн"
      />
    </View>
  );
}

const styles = StyleSheet.create({
  header: { paddingLeft: Spacing.lg, paddingRight: Spacing.md, paddingBottom: Spacing.sm },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    minHeight: 44,
  },
  wrapped: { flexWrap: 'wrap', rowGap: 0 },
  end: { flexDirection: 'row', alignItems: 'center', marginLeft: 'auto' },
  count: { flexShrink: 0 },
  unknown: { marginRight: Spacing.xs },
  online: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.xs,
    marginRight: Spacing.xs,
  },
});
