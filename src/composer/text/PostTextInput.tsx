import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, TextInput } from 'react-native';
import { useAppTheme } from '@/ui/ThemeProvider';
import { sanitizeText } from '@/ui/text/sanitizeText';
import { FontSize, Spacing } from '@/ui/tokens';
import { caretAfterChange } from './caretAfterChange';
import type { DraftText } from './createDraftText';
import { useDraftTextValue } from './useDraftTextValue';

type Props = {
  text: DraftText;
  editable: boolean;
  onFocusChange: (isFocused: boolean) => void;
};

type Selection = { start: number; end: number };

const atStart: Selection = { start: 0, end: 0 };

/** The only thing that is drawn again for every key press. */
export function PostTextInput({ text, editable, onFocusChange }: Props) {
  const { colors } = useAppTheme();
  const value = useDraftTextValue(text);
  const typed = useRef(value);
  const selection = useRef(atStart);
  // Android opens a stored text with the caret at its end, and scrolls there at the first touch.
  const [placed, setPlaced] = useState<Selection | undefined>(atStart);

  useLayoutEffect(() => {
    if (value === typed.current) return;
    const follow = (caret: number) => caretAfterChange(typed.current, value, caret);
    selection.current = {
      start: follow(selection.current.start),
      end: follow(selection.current.end),
    };
    typed.current = value;
    setPlaced(selection.current);
  }, [value]);

  // Placed once; from then on the caret is the user's.
  useEffect(() => {
    if (placed) setPlaced(undefined);
  }, [placed]);

  function type(next: string) {
    typed.current = next;
    // A paste of nothing but unreadable signs must not take the text along.
    text.edit((latest) => sanitizeText(next) || (next && latest));
  }

  return (
    <TextInput
      value={value}
      onChangeText={type}
      selection={placed}
      onSelectionChange={({ nativeEvent }) => {
        selection.current = nativeEvent.selection;
      }}
      editable={editable}
      multiline
      scrollEnabled={false}
      onFocus={() => onFocusChange(true)}
      onBlur={() => onFocusChange(false)}
      placeholder="Текст поста"
      accessibilityLabel="Текст поста"
      placeholderTextColor={colors.sub}
      cursorColor={colors.accent}
      selectionColor={`${colors.accent}55`}
      style={[styles.field, { color: colors.text }]}
    />
  );
}

const styles = StyleSheet.create({
  field: {
    minHeight: 160,
    paddingHorizontal: Spacing.md,
    paddingTop: Spacing.md,
    // Room for the counter and the watermark.
    paddingBottom: 50,
    fontSize: FontSize.xl,
    lineHeight: 23,
    textAlignVertical: 'top',
    outlineStyle: 'solid',
    outlineWidth: 0,
    // In the browser alone a field does not grow with its text by itself.
    ...({ fieldSizing: 'content', resize: 'none' } as object),
  },
});
