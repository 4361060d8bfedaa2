import { type ComponentProps, useState } from 'react';
import { StyleSheet, TextInput } from 'react-native';
import { useFontScale } from '@/platform/screen/fontScale';
import { textStyles } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, Radius, Spacing } from '@/ui/tokens';

type Props = ComponentProps<typeof TextInput> & {
  /** The field stands inside a card and needs an outline to be seen there. */
  nested?: boolean;
};

export function AppInput({ nested = false, style, ...field }: Props) {
  const { colors, ink } = useAppTheme();
  const hint = useFittingHint(field);
  return (
    <TextInput
      autoCapitalize="none"
      autoCorrect={false}
      accessibilityLabel={field.placeholder}
      placeholderTextColor={ink.sub}
      cursorColor={ink.accent}
      selectionColor={`${colors.accent}55`}
      selectionHandleColor={ink.accent}
      {...field}
      onLayout={(event) => {
        hint.fitInto(event.nativeEvent.layout.width);
        field.onLayout?.(event);
      }}
      style={[
        textStyles.row,
        styles.field,
        { color: ink.text, backgroundColor: nested ? colors.input : colors.g1 },
        nested && { borderWidth: 1, borderColor: colors.border },
        field.multiline && styles.multiline,
        style,
        hint.look,
      ]}
    />
  );
}

const SMALLEST_HINT = 9;
// How wide a letter is on average, as a share of its size.
const LETTER_WIDTH = 0.57;

/** A line's hint gets smaller letters where it would be cut; what is typed has the usual ones. */
function useFittingHint({ placeholder = '', value, multiline }: Props) {
  const letterScale = useFontScale();
  const [width, fitInto] = useState(Number.POSITIVE_INFINITY);
  const fitting =
    (width - 2 * Spacing.lg) / (Math.max(1, placeholder.length) * LETTER_WIDTH * letterScale);
  const isCut = value === '' && !multiline && fitting < FontSize.lg;
  return { fitInto, look: isCut && { fontSize: Math.max(fitting, SMALLEST_HINT) } };
}

const styles = StyleSheet.create({
  field: {
    minHeight: 44,
    paddingHorizontal: Spacing.md,
    paddingVertical: Spacing.sm + 2,
    borderRadius: Radius.md,
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  multiline: { textAlignVertical: 'top' },
});
