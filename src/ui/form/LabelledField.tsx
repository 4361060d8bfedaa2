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
  /** Off where a section's heading says the same; it is still read aloud. */
  isLabelShown?: boolean;
  value: string;
  onChangeText: (text: string) => void;
  /** What the record holds at most: one longer text would hold back every save. */
  max: number;
  hint?: string;
  /** Offers "Вставить"; a function makes of the pasted text what belongs here. */
  paste?: true | ((text: string) => string);
  /** Said when there is nothing to paste. */
  nothingText?: string;
};

/** A field with its name above it, as forms have them; `nested={false}` where it stands outside a card. */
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
  const write = (text: string) => onChangeText(cutText(text, max));
  // Where the hint would get tiny beside it, "Вставить" goes below.
  const room = ((field.placeholder ?? '').length > 30 ? 240 : 170) * useFontScale();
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
          onChangeText={(text) => write(sanitizeText(text))}
          style={[styles.input, { flexBasis: room }]}
        />
        {paste && (
          <AppLink
            title="Вставить"
            accessibilityLabel={`Вставить: ${label}`}
            disabled={field.editable === false}
            onPress={() => void pasteInto(write, paste === true ? undefined : paste, nothingText)}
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
  input: { flexGrow: 1, flexShrink: 1, minWidth: 0 },
  paste: { alignSelf: 'center' },
});
