/*
 * Shows parsers as a row of chips that scrolls sideways, followed by the number of posts in the
 * chosen feed. The row keeps no state: the caller says which parser is selected and learns of a
 * press through a callback.
 */
import type { LucideIcon } from 'lucide-react-native';
import { ScrollView, StyleSheet } from 'react-native';
import { useLetterScale } from '@/platform/screen/letterScale';
import type { Parser } from '@/records/parsers';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { formatCount } from '@/vk/formatCount';

type Props = {
  parsers: readonly Parser[];
  icon: LucideIcon;
  /**
   * If undefined, or the id of a parser outside this row, no chip is highlighted.
   */
  selectedId: string | undefined;
  /** How many posts the shown feed has, when it is one of this row. */
  total: number;
  /**
   * Called on a press of the selected chip too, so the caller must cope with the same parser
   * again.
   */
  onSelect: (parser: Parser) => void;
};

/** The parsers of one kind, to choose whose finds are shown. */
export function FeedChips({ parsers, icon, selectedId, total, onSelect }: Props) {
  const { colors, ink } = useAppTheme();
  // The limit grows with the letters: at a scale of 1.5 a chip may be 330 wide, so larger text
  // isn't cut sooner.
  const maxWidth = 220 * useLetterScale();
  // Must stay below the hooks, which have to run in the same order on every render, even when the
  // list becomes empty.
  if (parsers.length === 0) return null;
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={styles.row}
      contentContainerStyle={styles.chips}
    >
      {parsers.map((parser) => {
        // Sets the colours of the chip, icon and name. Both states have a border, an unselected
        // one in the colour of its background, so choosing a chip doesn't change its size.
        const isSelected = parser.id === selectedId;
        return (
          <AppPress
            key={parser.id}
            onPress={() => onSelect(parser)}
            accessibilityLabel={parser.name}
            aria-selected={isSelected}
            style={[
              styles.chip,
              { maxWidth },
              isSelected
                ? { backgroundColor: colors.accent, borderColor: ink.edge }
                : { backgroundColor: colors.g2, borderColor: colors.g2 },
            ]}
          >
            <AppIcon icon={icon} size={14} tone={isSelected ? 'onAccent' : 'sub'} />
            <AppText
              variant="chip"
              tone={isSelected ? 'onAccent' : 'text'}
              numberOfLines={1}
              style={styles.name}
            >
              {parser.name}
            </AppText>
          </AppPress>
        );
      })}
      {total > 0 && (
        <AppText variant="note" tone="sub" accessibilityLabel={`Найдено: ${total}`}>
          {formatCount(total)}
        </AppText>
      )}
    </ScrollView>
  );
}

/**
 * `flexGrow: 0` keeps the row from taking up free height in a column. `flexShrink` on the name
 * lets a long one be cut to one line within the chip's widest size, leaving the icon in place.
 */
const styles = StyleSheet.create({
  row: { flexGrow: 0 },
  chips: { alignItems: 'center', gap: Spacing.sm, paddingHorizontal: Spacing.md },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.xs + 2,
    paddingHorizontal: Spacing.md,
    paddingVertical: Spacing.sm - 1,
    borderWidth: 1,
    borderRadius: Radius.xl,
  },
  name: { flexShrink: 1 },
});
