import ChartColumn from 'lucide-react-native/icons/chart-column';
import CircleDashed from 'lucide-react-native/icons/circle-dashed';
import Paperclip from 'lucide-react-native/icons/paperclip';
import ShoppingBag from 'lucide-react-native/icons/shopping-bag';
import { StyleSheet, Text, View } from 'react-native';
import type { GarageItem } from '@/records/garage';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, Radius, Spacing } from '@/ui/tokens';

function badgesOf({ post_attachments, story_only, story_enabled }: GarageItem) {
  const count = (type: string) => post_attachments.filter((each) => each.type === type).length;
  const docs = count('doc');
  const badges = [];
  if (docs > 0) badges.push({ Icon: Paperclip, label: docs > 1 ? `Док ×${docs}` : 'Док' });
  if (count('poll') > 0) badges.push({ Icon: ChartColumn, label: 'Опрос' });
  if (count('market') > 0) badges.push({ Icon: ShoppingBag, label: 'Товар' });
  if (story_only) badges.push({ Icon: CircleDashed, label: 'Только история' });
  else if (story_enabled) badges.push({ Icon: CircleDashed, label: 'История' });
  return badges;
}

/** What a post carries besides pictures and videos. */
export function AttachmentBadges({ item }: { item: GarageItem }) {
  const { colors } = useAppTheme();
  const badges = badgesOf(item);
  if (badges.length === 0) return null;
  return (
    <View style={styles.row}>
      {badges.map(({ Icon, label }) => (
        <View key={label} style={[styles.badge, { backgroundColor: colors.g2 }]}>
          <Icon size={13} strokeWidth={2} color={colors.sub} />
          <Text style={[styles.label, { color: colors.sub }]}>{label}</Text>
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
  label: { fontSize: FontSize.sm },
});
