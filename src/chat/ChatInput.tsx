import ArrowUp from 'lucide-react-native/icons/arrow-up';
import { Children, type ComponentRef, type ReactNode, type Ref, useRef } from 'react';
import { ScrollView, StyleSheet, type TextInput, View } from 'react-native';
import { sanitizeText } from '@/ui/format/sanitizeText';
import { AppInput } from '@/ui/kit/AppInput';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { useRoomToWrite, useWritingField } from '@/ui/layout/RoomToWrite';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

// For so long Android's field may still hold the sent text, also on a slow phone.
const LATE_MS = 500;

type Props = {
  ref?: Ref<ComponentRef<typeof TextInput>>;
  text: string;
  /** Whether a message is on its way. The field holds the next one meanwhile. */
  isSending?: boolean;
  /** Why the last message was not sent. Shown above the field, with a button that retries. */
  problem?: string;
  placeholder: string;
  maxLength: number;
  sendLabel?: string;
  onChange: (text: string) => void;
  onSend: () => void;
  /** A button before the field. */
  left?: ReactNode;
  /** What stands above the field. */
  children?: ReactNode;
};

/** The bar at a chat's end where a message is written. Its screen is a `KeyboardScreen` with `endsInBar`. */
export function ChatInput({
  ref,
  text,
  isSending = false,
  problem,
  placeholder,
  maxLength,
  sendLabel = 'Отправить',
  onChange,
  onSend,
  left,
  children,
}: Props) {
  const { colors, fills } = useAppTheme();
  const { bottom } = useScreenInsets();
  const isCramped = useRoomToWrite() !== 'all';
  const { handlers } = useWritingField();
  const isEmpty = text.trim() === '';
  const sent = useRef({ text: '', at: 0 });

  function send() {
    if (!isSending) sent.current = { text, at: Date.now() };
    onSend();
  }

  /** A letter typed before Android has emptied the field comes together with the sent text. */
  function change(typed: string) {
    const { text: before, at } = sent.current;
    // A refused text is back in the field.
    const isBack = text.startsWith(before);
    // Exactly the same text is a new message.
    const isLonger = typed !== before && typed.startsWith(before);
    const isLate = Date.now() - at < LATE_MS && !isBack && isLonger;
    onChange(sanitizeText(isLate ? typed.slice(before.length) : typed));
  }

  const above = Children.toArray([
    children,
    problem && !isSending && (
      <View key="problem" style={styles.problem}>
        <AppText variant="note" tone="err" accessibilityRole="alert" style={styles.fill}>
          {problem}
        </AppText>
        <AppLink title="Повторить" variant="note" disabled={isEmpty} onPress={send} />
      </View>
    ),
  ]);
  return (
    <View
      style={[
        styles.bar,
        { backgroundColor: colors.bg, borderTopColor: colors.sep },
        { paddingBottom: bottom + Spacing.sm },
      ]}
    >
      {above.length > 0 && (
        // With large letters it may be higher than the room above the keyboard, where the field must stay.
        <ScrollView
          keyboardShouldPersistTaps="handled"
          style={styles.above}
          contentContainerStyle={styles.aboveContent}
        >
          {above}
        </ScrollView>
      )}
      <View style={styles.row}>
        {left}
        <AppInput
          {...handlers}
          ref={ref}
          multiline
          value={text}
          maxLength={maxLength}
          placeholder={placeholder}
          autoCapitalize="sentences"
          autoCorrect
          onChangeText={change}
          style={[styles.field, isCramped && styles.low]}
        />
        <IconButton
          icon={ArrowUp}
          label={sendLabel}
          tone="onAccent"
          disabled={isEmpty && !isSending}
          busy={isSending}
          onPress={send}
          style={[styles.send, { backgroundColor: fills.accent }]}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexShrink: 1,
    paddingTop: Spacing.sm,
    paddingHorizontal: Spacing.lg,
    gap: Spacing.xs,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  above: { flexGrow: 0 },
  aboveContent: { gap: Spacing.xs },
  problem: { flexDirection: 'row', alignItems: 'center', gap: Spacing.md },
  fill: { flex: 1 },
  row: { flexDirection: 'row', alignItems: 'flex-end', gap: Spacing.sm },
  field: { flex: 1, maxHeight: 120 },
  low: { maxHeight: 100 },
  send: { width: 44, height: 44, borderRadius: Radius.full },
});
