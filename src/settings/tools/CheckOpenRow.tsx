/*
 * Puts a check mark next to a row with a chevron, which gives one line two separate actions. It
 * keeps no state: the parent passes `checked` and must change it in answer to `onToggle`.
 */
import { StyleSheet, View } from 'react-native';
import { AppRow } from '@/ui/kit/AppRow';
import { CheckMark } from '@/ui/kit/CheckMark';
import { Spacing } from '@/ui/tokens';

type Props = {
  title: string;
  subtitle: string;
  checked: boolean;
  onToggle: () => void;
  onOpen: () => void;
};

/** The box shows or hides a button, the rest of the row opens its settings. */
export function CheckOpenRow({ title, subtitle, checked, onToggle, onOpen }: Props) {
  // The box and the row are siblings, not nested, so each handles its own presses. The box's
  // accessibility label includes the title because the title itself belongs to the row.
  return (
    <View style={styles.row}>
      <CheckMark
        checked={checked}
        onToggle={onToggle}
        accessibilityLabel={`Показывать кнопку ${title}`}
      />
      <View style={styles.body}>
        <AppRow
          nested
          title={title}
          subtitle={subtitle}
          subtitleLines={4}
          hasChevron
          onPress={onOpen}
        />
      </View>
    </View>
  );
}

/**
 * `flex: 1` gives the row all the width that the box leaves.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.xs,
    paddingHorizontal: Spacing.lg,
  },
  body: { flex: 1 },
});
