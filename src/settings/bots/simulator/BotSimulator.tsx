/*
 * Runs a test dialogue with the bot that is being edited and shows it as a chat. useBotChat holds
 * the turns and sends the requests; this component draws the latest turns, offers events that need
 * no typing, and passes answers on. A tap on a message opens the editor, and the edited bot goes
 * back into the same chat, which plays that turn again. What the subscriber may do next is read
 * from the last response: the step that it waits at decides on the input and on the events.
 * Several refs tell the scrolling where to go.
 */
import { use, useEffect, useEffectEvent, useRef, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { toast } from '@/core/toast';
import { getFocusedField } from '@/platform/screen/focusedField';
import type { BotConfigV2 } from '@/records/bot/bot';
import { type BotIssue, botStepTarget } from '@/records/bot/botIssues';
import type { SimulateRequest, SimulationMessage } from '@/records/bot/botRuns';
import type { BotScenario } from '@/records/bot/botScenario';
import { AppButton } from '@/ui/kit/AppButton';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { useBackPress } from '@/ui/layout/useBackPress';
import { SettingsCard } from '@/ui/settings/SettingsCard';
import { type FieldView, SettingsFieldScrollContext } from '@/ui/settings/useFieldScroll';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { useOpenBotSheet } from '../constructor/sheets/BotSheets';
import { BotTurnView } from './BotTurnView';
import type { BotTurn } from './createBotChat';
import { SubscriberInput } from './SubscriberInput';
import { useBotChat } from './useBotChat';

type Props = {
  groupId: string;
  config: BotConfigV2;
  /** A new object starts the dialogue with this button. */
  test?: { scenarioId: string };
  onIssue: (issue: BotIssue) => void;
};

/**
 * Older turns hide behind a link: of five turns the last three show and the link counts 2.
 */
const SHOWN_TURNS = 3;

/** A test dialogue with the bot, as a subscriber sees it. A tap on a message edits it. */
export function BotSimulator({ groupId, config, test, onIssue }: Props) {
  const chat = useBotChat(groupId, config, onIssue);
  const { turns, busy, problem } = chat;
  const openSheet = useOpenBotSheet();
  const scrollTo = use(SettingsFieldScrollContext);
  // The whole card, used to ask whether the focused field belongs to this dialogue.
  const trial = useRef<FieldView>(null);
  // The heading of the card, where a test begins.
  const card = useRef<FieldView>(null);
  // The last turn; the ref moves to the new one as turns are added.
  const end = useRef<FieldView>(null);
  // SubscriberInput fills this while its field has text and empties it otherwise.
  const typing = useRef<FieldView>(null);
  /** The first turn of the dialogue that is shown as a whole. */
  const [shownId, setShownId] = useState<number>();
  const [isAsking, setIsAsking] = useState(false);
  // While the list of events is open, the back press closes it instead of leaving the page.
  useBackPress(isAsking ? () => setIsAsking(false) : undefined);

  // An effect event sees the latest chat without being a dependency, so a change to the bot does
  // not start the test again.
  const start = useEffectEvent((scenarioId: string) => {
    void chat.test(scenarioId);
    if (card.current) scrollTo(card.current);
  });
  useEffect(() => {
    if (test) start(test.scenarioId);
  }, [test]);

  const showEnd = useEffectEvent((count: number) => {
    const field = getFocusedField();
    // Somebody who types in a field outside this card, such as a setting of the bot, is not
    // scrolled away from it.
    if (field && !trial.current?.contains(field)) return;
    // The new turn would push the field away from under somebody who goes on typing.
    const target = typing.current ?? end.current;
    // The first turn does not scroll, otherwise merely opening the page would jump down to the
    // chat.
    if (count > 1 && target) scrollTo(target);
  });
  // Depends on the number of turns, so a turn that is played again in its place moves nothing.
  useEffect(() => showEnd(turns.length), [turns.length]);

  function editMessage(message: SimulationMessage, turn: BotTurn) {
    // The text of the message comes first and its buttons after it, so the step of the text wins
    // when both lead to one.
    const paths = [message.field_ref, ...message.buttons.map(({ field_ref }) => field_ref)];
    const step = paths.map((path) => botStepTarget(path ?? '')).find(Boolean);
    // Without a step, the sheet gets the message itself to edit.
    openSheet(step ? { pages: [step] } : { message }, {
      onDone(bot) {
        // The update has to come before the replay, or the turn would be asked of the bot as it
        // was before the edit.
        chat.update(bot);
        chat.replay(turn.id);
      },
    });
  }

  const sendEvent = (action: SimulateRequest['action'], what: string) => {
    setIsAsking(false);
    // The dashes matter: BotTurnView draws a turn that starts with one as a remark in the middle,
    // not as a bubble of the subscriber.
    chat.send({ action }, `— ${what} —`);
  };

  // Showing everything is tied to the id of the first turn, so a dialogue that begins with another
  // turn is folded again with no reset.
  const shown = turns[0]?.id === shownId ? turns : turns.slice(-SHOWN_TURNS);
  const hidden = turns.length - shown.length;
  const last = turns.at(-1);
  // Where the bot kept silent, the earlier buttons still wait for a press.
  const lastSaid = turns.findLast(({ response }) => response.messages.length > 0);
  const step = last && findStep(last, config);
  // Six hours of silence are offered just where a step waits and something has been answered, and
  // the fifteen minutes only at a media step. The steps 'choice' and 'ad_type' get no text field.
  // The key of the input is the first turn, so a new dialogue drops the unsent text.
  return (
    <SettingsCard ref={trial}>
      <View ref={card} collapsable={false}>
        <AppText variant="heading" accessibilityRole="header">
          Переписка глазами подписчика
        </AppText>
        <AppText variant="note" tone="sub">
          Пробная — в ВК ничего не отправляется
        </AppText>
      </View>
      <View style={styles.wrap}>
        <AppButton
          title="Начать сначала"
          variant="secondary"
          fullWidth={false}
          disabled={busy}
          onPress={() => void chat.restart()}
        />
        <AppButton
          title="Что если… ▾"
          variant="secondary"
          fullWidth={false}
          disabled={busy}
          expanded={isAsking}
          onPress={() => setIsAsking(!isAsking)}
        />
      </View>
      {isAsking && (
        <View>
          {step && hasAnswers(last) && (
            <AppLink
              title="Человек молчал 6 часов"
              style={styles.event}
              onPress={() => sendEvent('timeout_6h', 'человек молчал 6 часов')}
            />
          )}
          {step?.kind === 'media' && (
            <AppLink
              title="Человек не прислал материалы 15 минут"
              style={styles.event}
              onPress={() => sendEvent('timeout_15m', 'человек не прислал материалы 15 минут')}
            />
          )}
          <AppLink
            title="Вы ответили ему сами в ВК"
            style={styles.event}
            onPress={() => sendEvent('operator', 'вы ответили ему сами в ВК')}
          />
        </View>
      )}
      {hidden > 0 && (
        <AppLink title={`Показать раньше (${hidden})`} onPress={() => setShownId(turns[0]?.id)} />
      )}
      {shown.map((turn) => (
        <View key={turn.id} ref={turn === last ? end : undefined} collapsable={false}>
          <BotTurnView
            turn={turn}
            before={turns[turns.indexOf(turn) - 1]}
            hasButtons={turn === lastSaid}
            busy={busy}
            onEdit={(message) => editMessage(message, turn)}
            onPress={({ cmd = null, label, url }) =>
              url
                ? toast.info(`В ВК откроется ссылка: ${url}`)
                : chat.send({ cmd, text: label }, label)
            }
          />
        </View>
      ))}
      {busy && <Answering />}
      {problem === 'failed' && (
        <AppButton
          title="Пробный чат не ответил. Повторить"
          variant="secondary"
          onPress={chat.retry}
        />
      )}
      {problem === 'faulty' && (
        <AppText tone="sub">Бот ответит, когда вы исправите ошибку в его настройках</AppText>
      )}
      {step && step.kind !== 'choice' && step.kind !== 'ad_type' && (
        <SubscriberInput
          key={turns[0]?.id}
          step={step}
          busy={busy}
          typing={typing}
          onSend={(patch, user, onDone) => chat.send(patch, user, onDone)}
        />
      )}
    </SettingsCard>
  );
}

function Answering() {
  const { ink } = useAppTheme();
  return (
    <View accessibilityLiveRegion="polite" style={styles.wrap}>
      <ActivityIndicator size="small" color={ink.accent} />
      <AppText tone="sub">Бот отвечает…</AppText>
    </View>
  );
}

/**
 * The part of the response's data that is read here. The cast checks nothing, so each key is
 * optional and gets a default where it is read.
 */
type DialogueData = {
  sc?: { id: string; i: number }[];
  snapshots?: Record<string, BotScenario>;
  answers?: Record<string, unknown>;
  attachments?: unknown[];
};

/** The question that the bot waits to be answered. */
function findStep({ response }: BotTurn, config: BotConfigV2) {
  if (response.state !== 'step') return undefined;
  const { sc = [], snapshots = {} } = response.data as DialogueData;
  // The last entry counts: with [{ id: 'a', i: 2 }, { id: 'b', i: 0 }] the bot waits at the first
  // step of b.
  const { id, i } = sc.at(-1) ?? { id: '', i: 0 };
  // A snapshot in the response goes before the config, so the step found is the one this dialogue
  // runs on even when the bot has been edited since.
  const scenario = snapshots[id] ?? config.scenarios.find((each) => each.id === id);
  // An index past the last step gives undefined, and then no input is shown.
  return scenario?.steps?.[i];
}

function hasAnswers({ response }: BotTurn): boolean {
  const { answers = {}, attachments = [] } = response.data as DialogueData;
  // Keys with empty values do not count as answers; one attachment is enough.
  return Object.values(answers).some(Boolean) || attachments.length > 0;
}

const styles = StyleSheet.create({
  wrap: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: Spacing.sm },
  event: { minHeight: 44 },
});
