import ChartColumn from 'lucide-react-native/icons/chart-column';
import CircleDashed from 'lucide-react-native/icons/circle-dashed';
import Paperclip from 'lucide-react-native/icons/paperclip';
import ShoppingBag from 'lucide-react-native/icons/shopping-bag';
import { StyleSheet, View } from 'react-native';
import type { GarageItem } from '@/records/garage';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

function badgesOf({ post_attachments, story_only, story_enabled }: GarageItem) {
  const count = (type: string) => post_attachments.filter((each) => each.type === type).length;
  const docs = count('doc');
  const badges = [];
  if (docs > 0) badges.push({ icon: Paperclip, label: docs > 1 ? `Док ×${docs}` : 'Док' });
  if (count('poll') > 0) badges.push({ icon: ChartColumn, label: 'Опрос' });
  if (count('market') > 0) badges.push({ icon: ShoppingBag, label: 'Товар' });
  if (story_only) badges.push({ icon: CircleDashed, label: 'Только история' });
  else if (story_enabled) badges.push({ icon: CircleDashed, label: 'История' });
  return badges;
}

/** What a post carries besides pictures and videos. */
export function AttachmentBadges({ item }: { item: GarageItem }) {
  const { colors } = useAppTheme();
  const badges = badgesOf(item);
  if (badges.length === 0) return null;
  return (
    <View style={styles.row}>
      {badges.map(({ icon, label }) => (
        <View key={label} style={[styles.badge, { backgroundColor: colors.g2 }]}>
          <AppIcon icon={icon} size={13} />
          <AppText variant="note" tone="sub">
            {label}
          </AppText>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: Spacing.xs + 2 },
  badge: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.xs,
    paddingHorizontal: Spacing.sm,
    paddingVertical: 3,
    borderRadius: Radius.sm,
  },
});
