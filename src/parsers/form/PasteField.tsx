/*
 * Draws a labelled input with a paste link beside it and an optional hint below. Typed and pasted
 * text leave through the same onChangeText, so the parent needn't know which of the two happened.
 */
import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import { readClipboard } from '@/platform/clipboard';
import { AppInput } from '@/ui/kit/AppInput';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { toast } from '@/ui/toast';
import { Spacing } from '@/ui/tokens';

/**
 * The input's own onChangeText is taken out and declared again as required, since both typing and
 * pasting depend on it.
 */
type Props = Omit<ComponentProps<typeof AppInput>, 'onChangeText'> & {
  label: string;
  onChangeText: (text: string) => void;
  /** Said when there is nothing to paste. */
  nothingText: string;
  hint?: string;
};

/** A field for what usually comes from elsewhere. */
export function PasteField({ label, nothingText, hint, onChangeText, ...field }: Props) {
  // Replaces the whole content instead of inserting at the cursor. The text is trimmed before the
  // check, so a clipboard holding just spaces or line breaks counts as nothing and the field keeps
  // what it had. A failed read ends here in a toast, which lets the press drop the promise.
  async function paste() {
    try {
      const text = (await readClipboard()).trim();
      if (text) onChangeText(text);
      else toast.info(nothingText);
    } catch {
      toast.error('Не удалось прочитать буфер обмена');
    }
  }
  return (
    <View style={styles.field}>
      <AppText variant="note" weight="medium" tone="sub">
        {label}
      </AppText>
      <View style={styles.line}>
        <AppInput
          {...field}
          accessibilityLabel={label}
          onChangeText={onChangeText}
          style={styles.input}
        />
        <AppLink
          title="Вставить"
          accessibilityLabel={`Вставить: ${label}`}
          disabled={field.editable === false}
          onPress={() => void paste()}
          style={styles.paste}
        />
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
  line: { flexDirection: 'row', alignItems: 'center', gap: Spacing.md },
  input: { flex: 1, minWidth: 0 },
  paste: { alignSelf: 'center' },
});
