/*
 * Offers the choice between a grid and a carousel once a post has at least two photos. The choice
 * is kept by the parent; until there is one, the layout from the settings is passed to the chips
 * as the chosen one and a note says where it comes from.
 */
import { StyleSheet, View } from 'react-native';
import type { PhotoLayout, PostAttachment } from '@/records/posts/postFields';
import { AppText } from '@/ui/kit/AppText';
import { ChipChoice } from '@/ui/kit/ChipChoice';
import { Spacing } from '@/ui/tokens';

const layouts: { value: PhotoLayout; label: string }[] = [
  { value: 'grid', label: 'Сетка' },
  { value: 'carousel', label: 'Карусель' },
];

type Props = {
  attachments: readonly PostAttachment[];
  /** Null: as in the settings. */
  chosen: PhotoLayout | null;
  defaultLayout: string;
  onChoose: (layout: PhotoLayout) => void;
};

/** How VK arranges several photos. */
export function PhotoLayoutRow({ attachments, chosen, defaultLayout, onChoose }: Props) {
  // Only photos count: one photo and three videos still give 1, and the row is left out.
  if (attachments.filter(({ type }) => type === 'photo').length < 2) return null;
  return (
    <View style={styles.block}>
      <View style={styles.row}>
        <AppText tone="sub" style={styles.label}>
          Фото в VK
        </AppText>
        <ChipChoice options={layouts} chosen={chosen ?? defaultLayout} onChoose={onChoose} />
      </View>
      {chosen === null && (
        <AppText variant="note" tone="sub">
          По умолчанию — как в Настройках
        </AppText>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  block: { gap: Spacing.xs, paddingVertical: Spacing.sm },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: Spacing.sm },
  label: { flex: 1, minWidth: 90 },
});
