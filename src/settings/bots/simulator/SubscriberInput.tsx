/*
 * Takes the subscriber's answer to the current step, as text or, at a media step, as a photo. It
 * starts as a single button at steps that are optional or of the kinds 'date', 'time' and 'inn',
 * and opens as a field at the others. The parent sends the answer and reports back when it has
 * arrived, and only then is the text cleared, so a failed message is not lost.
 */
import { type RefObject, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { SimulateRequest } from '@/records/bot/botRuns';
import type { BotStep } from '@/records/bot/botScenario';
import { Labelled } from '@/ui/form/Labelled';
import { sanitizeText } from '@/ui/format/sanitizeText';
import { AppButton } from '@/ui/kit/AppButton';
import { AppInput } from '@/ui/kit/AppInput';
import type { FieldView } from '@/ui/settings/useFieldScroll';
import { Spacing } from '@/ui/tokens';

type Props = {
  step: BotStep;
  busy: boolean;
  /** Holds the field while there is a text in it. */
  typing: RefObject<FieldView | null>;
  /**
   * `user` is what the chat shows for the turn, and `patch` is what the request carries.
   */
  onSend: (patch: SimulateRequest, user: string, onDone?: () => void) => void;
};

/** Where the user answers as the subscriber. Folded where most people press a button of the bot. */
export function SubscriberInput({ step, busy, typing, onSend }: Props) {
  const { id, kind, optional } = step;
  const [text, setText] = useState('');
  // Keeps the id of the opened step, not a flag, so the next step that folds is folded again by
  // itself.
  const [openedAt, setOpenedAt] = useState<string>();
  const isFolded = optional || ['date', 'time', 'inn'].includes(kind);
  // Text that is already typed keeps the field open, even when the dialogue moves on to a step
  // that would fold.
  if (isFolded && openedAt !== id && !text) {
    return (
      <AppButton
        title="✎ Написать своё"
        variant="secondary"
        disabled={busy}
        onPress={() => setOpenedAt(id)}
      />
    );
  }

  // What is typed after the press stays.
  const send = () => onSend({ text }, text, () => setText((now) => (now === text ? '' : now)));
  // The ref is attached only while there is text, which is how BotSimulator knows to scroll to the
  // field and not to the last turn. Focus is taken after a press on the folded button; a field
  // that opens by itself leaves the keyboard down. The photo goes without a callback, so typed
  // text survives it.
  return (
    <Labelled label="Ответьте как подписчик">
      <View ref={text ? typing : null} collapsable={false}>
        <AppInput
          nested
          multiline
          accessibilityLabel="Сообщение подписчика"
          autoFocus={openedAt === id}
          maxLength={4096}
          autoCapitalize="sentences"
          autoCorrect
          value={text}
          onChangeText={(typed) => setText(sanitizeText(typed))}
        />
      </View>
      <View style={styles.buttons}>
        <AppButton
          title="Отправить"
          variant="secondary"
          fullWidth={false}
          loading={busy}
          disabled={!text.trim()}
          onPress={send}
        />
        {kind === 'media' && (
          <AppButton
            title="📎 фото"
            variant="secondary"
            fullWidth={false}
            disabled={busy}
            onPress={() => onSend({ photo: true }, 'Фото подписчика')}
          />
        )}
      </View>
    </Labelled>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: Spacing.sm },
});
