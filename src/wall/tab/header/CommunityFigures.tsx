import Users from 'lucide-react-native/icons/users';
import { StyleSheet, View } from 'react-native';
import { useVkStats } from '@/stats/useVkStats';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppText } from '@/ui/kit/AppText';
import { groupDigits } from '@/ui/text/groupDigits';
import { useGroupInfo } from '@/vk/community';
import { useAdminVkApi } from '@/vk/useAdminVkApi';

/** How many follow the community, and who came and went today. */
export function CommunityFigures({ groupId }: { groupId: string }) {
  const { data: info } = useGroupInfo(useAdminVkApi(), groupId);
  const { data: stats } = useVkStats(groupId, 1);
  const { subscribed: joined = 0, unsubscribed: left = 0 } = stats?.totals ?? {};
  const members = info?.members_count;
  const count = members === undefined ? '…' : groupDigits(members);
  const change = joined > 0 || left > 0;
  return (
    <View
      accessible
      accessibilityLabel={`Участники: ${count}${change ? `, сегодня вступили ${joined}, вышли ${left}` : ''}`}
      style={styles.row}
    >
      <AppIcon icon={Users} size={14} />
      <AppText variant="note" tone="sub" numberOfLines={1}>
        {change ? `${count} (↑${joined} ↓${left})` : count}
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexShrink: 0, flexDirection: 'row', alignItems: 'center', gap: 3 },
});
