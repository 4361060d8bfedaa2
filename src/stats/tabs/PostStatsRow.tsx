/*
 * Draws one published post as a card: thumbnail, one line of text, community and day, then its
 * figures. The row has no state of its own and derives what it shows from `item` on each render. A
 * press opens the post's address at VK, which needs `vk_post_id`; without one the card is still
 * drawn but can't be pressed.
 */
import { Image } from 'expo-image';
import type { LucideIcon } from 'lucide-react-native';
import Heart from 'lucide-react-native/icons/heart';
import MessageSquare from 'lucide-react-native/icons/message-square';
import { StyleSheet, View } from 'react-native';
import { resolveUrl } from '@/core/api/mediaAddress';
import { openContentUrl } from '@/text/links/openContentUrl';
import { getVisibleText } from '@/text/parseContentText';
import { formatDate } from '@/ui/format/formatDate';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { formatReach } from '@/vk/formatReach';
import { getWallPostUrl } from '@/vk/wallPost';
import type { PublishedPost } from '../data/publishedPosts';

/** A published post with its figures; a press shows it at VK. */
export function PostStatsRow({ item }: { item: PublishedPost }) {
  const { colors } = useAppTheme();
  const { vk_post_id, post_text, post_attachments, group_name, created_at } = item;
  // Looks at the first photo only: if that one has no preview, later photos aren't tried and the
  // card has no thumbnail.
  const photo = post_attachments.find(({ type }) => type === 'photo')?.preview_url;
  // The type check stops a missing or null preview from reaching `resolveUrl`.
  const thumbnail = typeof photo === 'string' ? resolveUrl(photo) : undefined;
  // Trimming first makes a text of mere spaces empty. The fallback also covers a text of which
  // nothing visible remains.
  const text = getVisibleText(post_text.trim(), 100) || '(нет текста)';
  const day = formatDate(created_at, 'dd.MM');
  // The press is disabled for an empty or missing id, so no address is built from it. The
  // thumbnail's `recyclingKey` matters in lists that reuse their rows: when it changes, expo-image
  // clears the previous picture instead of showing it until the new one is loaded.
  return (
    <AppPress
      onPress={() => void openContentUrl(getWallPostUrl(vk_post_id))}
      disabled={!vk_post_id}
      ownLook={!vk_post_id}
      style={[styles.card, { backgroundColor: colors.g1 }]}
    >
      {thumbnail && (
        <Image
          source={thumbnail}
          recyclingKey={thumbnail}
          contentFit="cover"
          cachePolicy="memory-disk"
          style={[styles.thumbnail, { backgroundColor: colors.g2 }]}
        />
      )}
      <View style={styles.texts}>
        <AppText numberOfLines={1}>{text}</AppText>
        <View style={styles.line}>
          {group_name !== '' && (
            <AppText variant="note" tone="sub" numberOfLines={1} style={styles.group}>
              {group_name}
            </AppText>
          )}
          <AppText variant="note" tone="sub">
            {day}
          </AppText>
        </View>
        <View style={[styles.line, styles.figures]}>
          <AppText variant="note" tone="sub">{`${formatReach(item.reach_total)} охват`}</AppText>
          <AppText variant="note" tone="sub">{`${formatReach(item.views)} просм.`}</AppText>
          <View style={[styles.line, styles.counts]}>
            <Count icon={Heart} name="Лайки" count={item.likes} />
            <Count icon={MessageSquare} name="Комментарии" count={item.comments} />
          </View>
        </View>
      </View>
    </AppPress>
  );
}

/**
 * The icon explains the number to the eye only, so the label names it for screen readers: a count
 * of 5 becomes "Лайки: 5".
 */
function Count({ icon, name, count }: { icon: LucideIcon; name: string; count: number }) {
  return (
    <View accessible accessibilityLabel={`${name}: ${count}`} style={styles.count}>
      <AppText variant="note" tone="sub">
        {count}
      </AppText>
      <AppIcon icon={icon} size={12} />
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.md,
    marginHorizontal: Spacing.lg,
    marginBottom: Spacing.sm,
    padding: Spacing.md,
    borderRadius: Radius.card,
  },
  thumbnail: { width: 48, height: 48, borderRadius: Radius.sm },
  texts: { flex: 1, gap: 2 },
  line: { flexDirection: 'row', gap: Spacing.sm },
  group: { flexShrink: 1 },
  figures: { flexWrap: 'wrap', columnGap: Spacing.md },
  counts: { gap: Spacing.md },
  count: { flexDirection: 'row', alignItems: 'center', gap: Spacing.xs },
});
