import { StyleSheet } from 'react-native';
import { useVkStats } from '@/stats/data/useVkStats';
import { groupDigits } from '@/ui/format/formatNumber';
import { AppText } from '@/ui/kit/AppText';
import { useGroupInfo } from '@/vk/community';
import { useAdminVkApi } from '@/vk/useAdminVkApi';

/** The number of members, and how many joined and left today. */
export function MemberCount({ groupId }: { groupId: string }) {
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

const styles = StyleSheet.create({ count: { flexShrink: 0 } });
