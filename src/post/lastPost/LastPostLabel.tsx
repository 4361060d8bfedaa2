import Newspaper from 'lucide-react-native/icons/newspaper';
import { StyleSheet, View } from 'react-native';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { openContentUrl } from '@/text/links/openContentUrl';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';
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

  // In the composer the time alone would read as the age of the draft.
  return (
    <View style={styles.line}>
      <AppIcon icon={Newspaper} size={14} />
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
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: Spacing.xs },
  label: { flexShrink: 1 },
});
