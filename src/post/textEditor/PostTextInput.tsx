import { type ComponentRef, useEffect, useLayoutEffect, useRef } from 'react';
import { StyleSheet, TextInput, useWindowDimensions } from 'react-native';
import { useFontScale } from '@/platform/screen/fontScale';
import { setCaret } from '@/platform/screen/setCaret';
import { sanitizeText } from '@/ui/format/sanitizeText';
import { useWritingField } from '@/ui/layout/RoomToWrite';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontFamily, FontSize, Spacing } from '@/ui/tokens';
import { caretAfterChange } from './caretAfterChange';
import type { DraftText } from './createDraftText';
import { useDraftTextValue } from './useDraftTextValue';

/** The height of the counter that lies over the end of the field, to multiply by the font scale. */
export const COUNTER_HEIGHT = 16;

type Props = {
  text: DraftText;
  placeholder?: string;
  editable: boolean;
  autoFocus?: boolean;
  onFocusChange: (isFocused: boolean) => void;
};

/** The only component that renders with every key press. */
export function PostTextInput({
  text,
  placeholder = 'Текст поста',
  editable,
  autoFocus,
  onFocusChange,
}: Props) {
  const { colors, ink } = useAppTheme();
  const value = useDraftTextValue(text);
  // Room for the counter and the watermark.
  const roomBelow = { paddingBottom: 34 + COUNTER_HEIGHT * useFontScale() };
  const isSmallPhone = useWindowDimensions().height < 700;
  const { handlers } = useWritingField();
  const field = useRef<ComponentRef<typeof TextInput>>(null);
  const typed = useRef(value);
  const selection = useRef({ start: 0, end: 0 });
  const wasTouched = useRef(false);

  useEffect(() => {
    // Android puts the caret to the end of a stored text, and would scroll there at the first touch.
    const timer = setTimeout(() => {
      if (field.current && !wasTouched.current) setCaret(field.current, 0);
    }, 300);
    return () => clearTimeout(timer);
  }, []);

  useLayoutEffect(() => {
    if (value === typed.current) return;
    const follow = (caret: number) => caretAfterChange(typed.current, value, caret);
    const { start, end } = selection.current;
    selection.current = { start: follow(start), end: follow(end) };
    typed.current = value;
    if (field.current) setCaret(field.current, selection.current.start, selection.current.end);
  }, [value]);

  function type(next: string) {
    const clean = sanitizeText(next);
    // Pasting only invalid characters over a selection must not delete the text.
    if (next && !clean) return;
    typed.current = next;
    text.edit(clean);
  }

  return (
    <TextInput
      ref={field}
      value={value}
      onChangeText={type}
      onSelectionChange={({ nativeEvent }) => {
        selection.current = nativeEvent.selection;
      }}
      editable={editable}
      autoFocus={autoFocus}
      multiline
      scrollEnabled={false}
      onFocus={() => {
        wasTouched.current = true;
        handlers.onFocus();
        onFocusChange(true);
      }}
      onBlur={() => {
        handlers.onBlur();
        onFocusChange(false);
      }}
      placeholder={placeholder}
      accessibilityLabel="Текст поста"
      placeholderTextColor={ink.sub}
      cursorColor={ink.accent}
      selectionColor={`${colors.accent}55`}
      selectionHandleColor={ink.accent}
      style={[
        styles.field,
        isSmallPhone && styles.low,
        roomBelow,
        { color: editable ? ink.text : ink.sub },
      ]}
    />
  );
}

const styles = StyleSheet.create({
  field: {
    minHeight: 160,
    paddingHorizontal: Spacing.md,
    paddingTop: Spacing.md,
    fontFamily: FontFamily.regular,
    fontSize: FontSize.xl,
    lineHeight: 23,
    textAlignVertical: 'top',
    outlineStyle: 'solid',
    outlineWidth: 0,
    // In the browser alone a field does not grow with its text by itself.
    ...({ fieldSizing: 'content', resize: 'none' } as object),
  },
  // Leaves room for the photo button below it.
  low: { minHeight: 112 },
});
