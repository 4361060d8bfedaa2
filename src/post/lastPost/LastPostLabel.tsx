import { StyleSheet, Text } from 'react-native';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { openContentUrl } from '@/text/openContentUrl';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize } from '@/ui/tokens';
import { formatMinutesAgo, useLastPostTime } from './useLastPostTime';

/** When the community published last; a press opens that post. */
export function LastPostLabel({ groupId, enabled }: { groupId: string | null; enabled: boolean }) {
  const { colors } = useAppTheme();
  const { openOverlay } = useNavigationActions();
  const { minutesAgo, postUrl } = useLastPostTime(groupId, enabled);
  if (!enabled || minutesAgo === null) return null;

  function open(address: string) {
    const vk_post_id = /wall(-?\d+_\d+)/.exec(address)?.[1];
    if (vk_post_id) openOverlay('wall_post', { vk_post_id });
    else void openContentUrl(address);
  }

  return (
    <Text
      numberOfLines={1}
      onPress={postUrl ? () => open(postUrl) : undefined}
      accessibilityRole={postUrl ? 'button' : undefined}
      accessibilityLabel={`Последний пост: ${formatMinutesAgo(minutesAgo)}`}
      style={[styles.label, { color: colors.dim }]}
    >
      {formatMinutesAgo(minutesAgo)}
    </Text>
  );
}

const styles = StyleSheet.create({ label: { flexShrink: 1, fontSize: FontSize.sm } });
