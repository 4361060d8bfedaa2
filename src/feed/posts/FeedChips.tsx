import type { LucideIcon } from 'lucide-react-native';
import { ScrollView, StyleSheet } from 'react-native';
import { useFontScale } from '@/platform/screen/fontScale';
import type { Parser } from '@/records/parsers';
import { AppChip } from '@/ui/kit/AppChip';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';

type Props = {
  parsers: readonly Parser[];
  icon: LucideIcon;
  color?: string;
  selectedId: string | undefined;
  /** The number of posts in the shown feed; 0 if that isn't in this row. */
  total: number;
  onSelect: (parser: Parser) => void;
};

/** A row with the parsers of one kind. The posts of the selected one are shown. */
export function FeedChips({ parsers, icon, color, selectedId, total, onSelect }: Props) {
  const maxWidth = 220 * useFontScale();
  if (parsers.length === 0) return null;
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={styles.row}
      contentContainerStyle={styles.chips}
    >
      {parsers.map((parser) => (
        <AppChip
          key={parser.id}
          icon={icon}
          color={color}
          label={parser.name}
          maxWidth={maxWidth}
          active={parser.id === selectedId}
          onPress={() => onSelect(parser)}
        />
      ))}
      {total > 0 && (
        <AppText
          variant="note"
          tone="sub"
          accessibilityLabel={`Найдено: ${total}`}
          style={styles.total}
        >
          {formatTotal(total)}
        </AppText>
      )}
    </ScrollView>
  );
}

/** 1500 is "2K", as it stands at the end of a narrow row. */
function formatTotal(total: number): string {
  if (total < 1000) return String(total);
  return total < 1_000_000 ? `${Math.round(total / 1000)}K` : `${(total / 1_000_000).toFixed(1)}M`;
}

const styles = StyleSheet.create({
  row: { flexGrow: 0 },
  chips: { flexGrow: 1, alignItems: 'center', gap: Spacing.sm, paddingHorizontal: Spacing.lg },
  // Beside a chip it would read as that chip's number.
  total: { marginLeft: 'auto' },
});
