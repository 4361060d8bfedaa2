import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import { useFontScale } from '@/platform/screen/fontScale';
import { cutText } from '@/ui/format/cutText';
import { pasteInto } from '@/ui/format/pasteInto';
import { sanitizeText } from '@/ui/format/sanitizeText';
import { AppInput } from '@/ui/kit/AppInput';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';

type Props = Omit<ComponentProps<typeof AppInput>, 'maxLength' | 'onChangeText'> & {
  label: string;
  /** False where a heading says the same. Screen readers always read the label. */
  isLabelShown?: boolean;
  value: string;
  onChangeText: (text: string) => void;
  /** The longest text that the service accepts: a full field takes no more letters. */
  max: number;
  hint?: string;
  /** Shows "Вставить"; a function converts the pasted text. */
  paste?: true | ((text: string) => string);
  /** The toast for an empty clipboard. */
  nothingText?: string;
};

/** A text field with a label above it. Outside a card it needs `nested={false}`. */
export function LabelledField({
  label,
  isLabelShown = true,
  hint,
  max,
  paste,
  nothingText,
  onChangeText,
  ...field
}: Props) {
  // "Вставить" moves below an empty field where the placeholder wouldn't fit beside it.
  const hasLongHint = field.value === '' && (field.placeholder ?? '').length > 30;
  const room = (hasLongHint ? 240 : 170) * useFontScale();
  return (
    <View style={styles.field}>
      {isLabelShown && (
        <AppText variant="note" weight="medium" tone="sub">
          {label}
        </AppText>
      )}
      <View style={styles.line}>
        <AppInput
          nested
          accessibilityLabel={label}
          {...field}
          maxLength={max}
          onChangeText={(text) => onChangeText(sanitizeText(text))}
          style={[styles.input, { flexBasis: room }]}
        />
        {paste && (
          <AppLink
            title="Вставить"
            tone="text"
            accessibilityLabel={`Вставить: ${label}`}
            disabled={field.editable === false}
            onPress={() =>
              void pasteInto(
                (text) => onChangeText(cutText(text, max)),
                paste === true ? undefined : paste,
                nothingText,
              )
            }
            style={styles.paste}
          />
        )}
      </View>
      {hint && (
        <AppText variant="note" tone="sub">
          {hint}
        </AppText>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  field: { gap: Spacing.xs },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: Spacing.md },
  input: { flexGrow: 1, minWidth: 0, maxWidth: '100%' },
  paste: { alignSelf: 'center' },
});
