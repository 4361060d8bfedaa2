import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import { toast } from '@/core/toast';
import { cutText } from '@/ui/format/cutText';
import { pasteInto } from '@/ui/format/pasteInto';
import { sanitizeText } from '@/ui/format/sanitizeText';
import { AppInput } from '@/ui/kit/AppInput';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';

type Props = Omit<ComponentProps<typeof AppInput>, 'maxLength' | 'onChangeText'> & {
  label: string;
  value: string;
  onChangeText: (text: string) => void;
  /** A full field takes no more letters; with `isMarked` a longer text is only marked as too long. */
  max: number;
  isMarked?: boolean;
  /** Shows a button that replaces the text by the clipboard's. */
  canPaste?: boolean;
};

/** A labelled text field with a counter of characters. */
export function LongField({
  label,
  value,
  onChangeText,
  max,
  isMarked = false,
  canPaste = false,
  ...field
}: Props) {
  const room = max - value.length;
  function paste(text: string) {
    onChangeText(cutText(text, max));
    if (value.trim()) {
      toast.info('Текст заменён', { label: 'Вернуть', onPress: () => onChangeText(value) });
    }
  }
  return (
    <View style={styles.field}>
      <View style={styles.line}>
        <AppText variant="note" weight="medium" tone="sub" style={styles.label}>
          {label}
        </AppText>
        {canPaste && field.editable !== false && (
          <AppLink
            title="Вставить из буфера"
            tone="text"
            variant="note"
            onPress={() => void pasteInto(paste)}
          />
        )}
      </View>
      <AppInput
        accessibilityLabel={label}
        autoCapitalize="sentences"
        autoCorrect
        value={value}
        maxLength={isMarked ? undefined : max}
        onChangeText={(text) => onChangeText(sanitizeText(text))}
        {...field}
      />
      <AppText
        variant="tiny"
        tone={room < 0 ? 'err' : room === 0 ? 'warn' : 'sub'}
        style={styles.count}
      >
        {`${value.length}/${max}`}
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  field: { gap: Spacing.xs },
  line: { flexDirection: 'row', alignItems: 'center' },
  label: { flex: 1 },
  count: { alignSelf: 'flex-end', fontVariant: ['tabular-nums'] },
});
