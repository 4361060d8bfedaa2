/*
 * Draws one turn of the test chat from top to bottom: what the subscriber did, the messages of the
 * bot, the buttons, and remarks on effects that a real dialogue would have. The parent decides
 * whether the buttons of this turn are live and handles presses and edits. A turn in which the bot
 * said nothing may still have changed the state of the dialogue, and comparing it with the turn
 * before finds the words for that.
 */
import { StyleSheet, View } from 'react-native';
import { ChatBubble } from '@/chat/ChatBubble';
import { toast } from '@/core/toast';
import type { SimulationButton, SimulationMessage } from '@/records/bot/botRuns';
import { getKnown } from '@/records/recordReader';
import { withAndroidBubbleSpace } from '@/ui/format/withAndroidBubbleSpace';
import { AppButton } from '@/ui/kit/AppButton';
import { AppLink } from '@/ui/kit/AppLink';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import type { BotTurn } from './createBotChat';

type Props = {
  turn: BotTurn;
  /**
   * Absent for the first turn, which has nothing before it.
   */
  before?: BotTurn;
  /** Shows the buttons, which those of a newer turn replace. */
  hasButtons: boolean;
  /**
   * A request is under way, so buttons and edits are disabled until it ends.
   */
  busy: boolean;
  onEdit: (message: SimulationMessage) => void;
  onPress: (button: SimulationButton) => void;
};

/**
 * Kinds that are not listed here still get a general remark, so no effect passes unseen.
 */
const EFFECTS = {
  draft: 'Здесь в Гараже появился бы черновик заявки',
  push: 'Здесь вам пришло бы уведомление',
};

/** What the subscriber did, and what the bot made of it. */
export function BotTurnView({ turn, before, hasButtons, busy, onEdit, onPress }: Props) {
  const { user, response } = turn;
  const { messages, effects } = response;
  // Buttons are taken from the last message of the turn; those of earlier messages in it are not
  // shown.
  const buttons = hasButtons ? (messages.at(-1)?.buttons ?? []) : [];
  // A user text that starts with a dash is an event and becomes a remark; an empty one, as when
  // the bot speaks first, draws nothing. Effects are reduced to their kinds, so two drafts and one
  // push give two remarks, and each kind can serve as a key.
  return (
    <View style={styles.turn}>
      {user.startsWith('—') ? (
        <Remark text={user} />
      ) : (
        user !== '' && (
          <ChatBubble isOwn author="Вы" style={styles.bubble}>
            <AppText>{withAndroidBubbleSpace(user)}</AppText>
          </ChatBubble>
        )
      )}
      {messages.map((message, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the messages of a turn never change places.
        <Message key={index} message={message} busy={busy} onEdit={() => onEdit(message)} />
      ))}
      {buttons.length > 0 && (
        <View style={styles.buttons}>
          {buttons.map((button) => (
            <AppButton
              key={`${button.field_ref} ${button.cmd} ${button.label}`}
              title={button.label}
              variant="secondary"
              fullWidth={false}
              disabled={busy}
              onPress={() => onPress(button)}
            />
          ))}
        </View>
      )}
      {[...new Set(effects.map(({ kind }) => kind))].map((kind) => (
        <Remark
          key={kind}
          text={getKnown(EFFECTS, kind) ?? 'Что здесь сделал бы бот, покажет новая версия Razude'}
        />
      ))}
      {describeSilence(turn, before)}
    </View>
  );
}

function describeSilence({ user, response }: BotTurn, before: BotTurn | undefined) {
  const { state, messages, effects } = response;
  const isSilent = messages.length === 0 && effects.length === 0;
  // Speaks up only when an event met no message and no effect, yet moved the state. Going from
  // 'step' to 'paused' gives a remark; a second event while already 'paused' gives none, as
  // nothing changed.
  if (!user.startsWith('—') || !isSilent || state === before?.response.state) return null;
  if (state === 'closed') {
    return <Remark text="Бот молча закрыл диалог — в следующий раз человек начнёт с меню" />;
  }
  // Other states leave the silence without a remark.
  if (state !== 'paused') return null;
  return <Remark text="Бот замолчал в этом диалоге — дальше общаетесь вы" />;
}

type MessageProps = { message: SimulationMessage; busy: boolean; onEdit: () => void };

/**
 * A field_ref means that the text comes from a setting and can be edited, so a tap opens the
 * editor. Without one the tap just explains that the bot writes this text itself.
 */
function Message({ message, busy, onEdit }: MessageProps) {
  const { colors } = useAppTheme();
  const { field_ref, text, buttons } = message;
  // Buttons can be editable under a text that is not. Then the tap on the bubble leads nowhere,
  // and the separate link is the way to the editor.
  return (
    <>
      <AppPress
        accessibilityLabel={`Сообщение бота, ${field_ref ? 'нажмите чтобы изменить' : 'пишет бот'}: ${text}`}
        disabled={busy}
        ownLook
        onPress={() => (field_ref ? onEdit() : toast.info('Этот текст бот пишет сам'))}
      >
        <ChatBubble
          isOwn={false}
          author={undefined}
          style={[styles.bubble, { backgroundColor: colors.g2 }]}
        >
          <AppText>{withAndroidBubbleSpace(text)}</AppText>
          <AppText variant="tiny" tone="sub" style={styles.mark}>
            {field_ref ? '✎' : 'пишет бот'}
          </AppText>
        </ChatBubble>
      </AppPress>
      {!field_ref && buttons.some((button) => button.field_ref) && (
        <AppLink
          title="✎ Изменить кнопки"
          accessibilityLabel="Изменить кнопки под сообщением"
          variant="note"
          disabled={busy}
          onPress={onEdit}
        />
      )}
    </>
  );
}

/**
 * Centred and muted, so that notes about the dialogue are not read as part of it.
 */
function Remark({ text }: { text: string }) {
  return (
    <AppText variant="note" tone="sub" centred>
      {text}
    </AppText>
  );
}

const styles = StyleSheet.create({
  turn: { gap: Spacing.xs },
  bubble: { marginHorizontal: 0, maxWidth: '90%' },
  mark: { alignSelf: 'flex-end' },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: Spacing.sm },
});
