import { StyleSheet } from 'react-native';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { openContentUrl } from '@/text/links/openContentUrl';
import { AppText } from '@/ui/kit/AppText';
import { formatMinutesAgo, useLastPostTime } from './useLastPostTime';

/** How long ago the community last published; a press opens that post. */
export function LastPostLabel({ groupId, enabled }: { groupId: string | null; enabled: boolean }) {
  const { openOverlay } = useNavigationActions();
  const { minutesAgo, postUrl } = useLastPostTime(groupId, enabled);
  if (!enabled || minutesAgo === null) return null;

  function open(address: string) {
    const vk_post_id = /wall(-?\d+_\d+)/.exec(address)?.[1];
    if (vk_post_id) openOverlay('wall_post', { vk_post_id });
    else void openContentUrl(address);
  }

  return (
    <AppText
      variant="note"
      tone="sub"
      numberOfLines={1}
      onPress={postUrl ? () => open(postUrl) : undefined}
      accessibilityRole={postUrl ? 'button' : undefined}
      accessibilityLabel={`Последний пост: ${formatMinutesAgo(minutesAgo)}`}
      style={styles.label}
    >
      {formatMinutesAgo(minutesAgo)}
    </AppText>
  );
}

const styles = StyleSheet.create({ label: { flexShrink: 1 } });
