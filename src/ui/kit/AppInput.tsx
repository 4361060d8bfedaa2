import { type ComponentProps, useDeferredValue, useState } from 'react';
import { StyleSheet, TextInput } from 'react-native';
import { useFontScale } from '@/platform/screen/fontScale';
import { textStyles } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, Radius, Spacing } from '@/ui/tokens';

type Props = ComponentProps<typeof TextInput> & {
  /** For a field inside a card: adds an outline, because both have the same background. */
  nested?: boolean;
};

export function AppInput({ nested = false, style, ...props }: Props) {
  const { colors, ink } = useAppTheme();
  const field = { ...props, ...useTypedText(props) };
  const hint = useFittingPlaceholder(field);
  return (
    <TextInput
      autoCapitalize="none"
      autoCorrect={false}
      // A hidden field holds a key, which password managers must not store. Fields for passwords set their own value.
      autoComplete={field.secureTextEntry ? 'off' : undefined}
      accessibilityLabel={field.placeholder}
      placeholderTextColor={ink.sub}
      cursorColor={ink.accent}
      selectionColor={`${colors.accent}55`}
      selectionHandleColor={ink.accent}
      {...field}
      // Android would cut a longer value, and the next letter would store what is left of it.
      maxLength={field.maxLength && Math.max(field.maxLength, field.value?.length ?? 0)}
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
        field.multiline && !field.numberOfLines && styles.growing,
        field.editable === false && styles.locked,
        style,
        hint.look,
      ]}
    />
  );
}

/**
 * The field shows each letter at once, also where its new `value` comes late: a bottom sheet renders its content again
 * only after the field. Until then an earlier text of the field is an echo, and doesn't replace what was typed since.
 */
function useTypedText({ value, onChangeText }: Props) {
  const [typed, setTyped] = useState({ text: value, earlier: [] as (string | undefined)[] });
  // Follows once React has rendered all that the last letter has changed.
  const settled = useDeferredValue(typed);
  // From now on an earlier text is news, such as the empty one after a press on "send".
  const hasArrived = value === typed.text && value !== typed.earlier.at(-1);
  if (hasArrived && typed.earlier.length > 0) setTyped({ ...typed, earlier: [] });
  const isEcho = value !== undefined && typed !== settled && typed.earlier.includes(value);
  return {
    value: isEcho ? typed.text : value,
    onChangeText(text: string) {
      setTyped((last) => ({
        text,
        earlier: last === settled ? [value] : [...last.earlier, last.text, value],
      }));
      onChangeText?.(text);
    },
  };
}

const SMALLEST_HINT = 9;
// The average width of a letter, relative to the font size.
const LETTER_WIDTH = 0.57;

/** Uses a smaller font for a placeholder that wouldn't fit into the line; typed text keeps the usual one. */
function useFittingPlaceholder({ placeholder = '', value, multiline }: Props) {
  const fontScale = useFontScale();
  const [width, fitInto] = useState(Number.POSITIVE_INFINITY);
  const fitting =
    (width - 2 * Spacing.lg) / (Math.max(1, placeholder.length) * LETTER_WIDTH * fontScale);
  const isCut = value === '' && !multiline && fitting < FontSize.lg;
  return { fitInto, look: isCut && { fontSize: Math.max(fitting, SMALLEST_HINT) } };
}

const styles = StyleSheet.create({
  field: {
    minHeight: 44,
    paddingHorizontal: Spacing.md,
    // As high as the other texts; see `AppText`.
    paddingTop: Spacing.sm + 1,
    paddingBottom: Spacing.sm + 3,
    includeFontPadding: false,
    borderRadius: Radius.md,
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  locked: { opacity: 0.5 },
  // Centres a single line too, although the text starts at the top.
  multiline: {
    textAlignVertical: 'top',
    paddingTop: Spacing.md - 1,
    paddingBottom: Spacing.md + 1,
  },
  // In the browser alone a field does not grow with its text by itself.
  growing: { fieldSizing: 'content', resize: 'none' } as object,
});
