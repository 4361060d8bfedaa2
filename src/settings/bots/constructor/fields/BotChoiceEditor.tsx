/*
 * Shows the answer buttons of one question and lets the user rename, add and delete them and
 * choose what follows each. The bot and its problems come from the shared editing context, and
 * changes go back through `edit` as functions built on the pure edits of `editBot`. The editor
 * remembers which option is unfolded; an option works out its current continuation from its data
 * on each render. A change that would cut off a nested list asks first, and a reply that gives way
 * is put aside in the shared `replies`.
 */
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import Trash2 from 'lucide-react-native/icons/trash-2';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { BotConfigV2 } from '@/records/bot/bot';
import type { BotOption, BotScenario, BotStep } from '@/records/bot/botScenario';
import { AppButton } from '@/ui/kit/AppButton';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppRow } from '@/ui/kit/AppRow';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontFamily, Radius, Spacing } from '@/ui/tokens';
import { useConfirm } from '@/ui/useConfirm';
import { useBotEditing } from '../botEditing';
import { UNKNOWN_OUTCOME } from '../botTables';
import {
  addNestedList,
  addOption,
  canNest,
  deleteOption,
  describeRemoved,
  jumpTarget,
  newCustom,
  STANDARD_REPLY,
  setOption,
} from '../editBot';
import { BotConstructorField } from './BotConstructorField';
import { describeUnasked } from './describeUnasked';

/**
 * Called with the list's id and the label of the option that leads there, both for an existing
 * list and for one just added.
 */
type OpenList = (listId: string, optionLabel: string) => void;
type Props = { scenario: BotScenario; step: BotStep; onOpenList: OpenList };

/**
 * These titles also serve as values: `Choice` compares its title with the current one to see
 * whether it is chosen. They must therefore differ from each other and from `UNKNOWN_OUTCOME`.
 */
const NEXT = 'Задать следующий вопрос';
const REPLY = 'Ответить и закончить';
const NESTED = 'Спросить ещё по-своему';

/** The buttons under a question, and what follows each of them. */
export function BotChoiceEditor({ scenario, step, onOpenList }: Props) {
  const { edit, issues } = useBotEditing();
  // A single id, so unfolding one option folds the other. Being an id and not a position, it stays
  // with its option when another one is deleted.
  const [openId, setOpenId] = useState<string>();
  const place = { scenarioId: scenario.id, stepId: step.id };
  // A problem with the list as a whole carries exactly this path and is shown above the options.
  // Problems of a single option have longer paths and don't match.
  const path = `scenarios.${scenario.id}.steps.${step.id}.options`;
  const options = step.options ?? [];
  // The "+" button is disabled from this number on; `addOption` itself doesn't check it.
  const max = scenario.template === 'faq' ? 8 : 6;
  const unasked = describeUnasked(scenario, step);
  return (
    <View style={styles.options}>
      <AppText variant="note" weight="medium" tone="sub">
        Кнопки под вопросом
      </AppText>
      {issues
        .filter(({ field }) => field === path)
        .map(({ message }) => (
          <AppText key={message} variant="note" tone="err" accessibilityRole="alert">
            {message}
          </AppText>
        ))}
      {unasked && (
        <AppText variant="note" tone="warn">
          {unasked}
        </AppText>
      )}
      {options.map((option, index) => (
        <Option
          key={option.id}
          scenario={scenario}
          step={step}
          option={option}
          index={index}
          isOpen={openId === option.id}
          onToggle={() => setOpenId(openId === option.id ? undefined : option.id)}
          onOpenList={onOpenList}
        />
      ))}
      <AppButton
        title="+ Вариант"
        variant="secondary"
        disabled={options.length >= max}
        onPress={() => edit((bot) => addOption(bot, place))}
      />
    </View>
  );
}

type OptionProps = Props & {
  option: BotOption;
  /**
   * Counted from 0 and used for the numbers in labels, where 0 reads as 1. Edits find the option
   * by id.
   */
  index: number;
  /** Shows what may follow the option. */
  isOpen: boolean;
  /**
   * Unfolds or folds. The choices exist only while the option is open, so calling this after a
   * choice folds it.
   */
  onToggle: () => void;
};

/**
 * One answer button: its label, the line that unfolds the choices, and below them the reply's text
 * or the way into the nested list, depending on what follows.
 */
function Option({ scenario, step, option, index, isOpen, onToggle, onOpenList }: OptionProps) {
  const { config, edit, replies } = useBotEditing();
  const { colors } = useAppTheme();
  const askFirst = useConfirm();
  const { id, label, then } = option;
  const place = { scenarioId: scenario.id, stepId: step.id };
  // The key of this option in three places: the paths of its label and reply fields, and its entry
  // in `replies`.
  const path = `scenarios.${scenario.id}.steps.${step.id}.options.${id}`;
  const listId = jumpTarget(option);
  const isReply = typeof then === 'object' && 'reply' in then;
  // An option that already has a list may always choose it, since that only opens the list.
  // Otherwise a new one must fit: a scenario at depth 2 can't take another level, and neither can
  // a bot with 24 scenarios.
  const mayNest = listId !== undefined || canNest(config, scenario);

  // Puts the reply aside before something else replaces it. Choosing the reply again takes it from
  // there, so a text the user wrote comes back instead of the standard one. Without a reply, or
  // without a map in the context, nothing happens.
  const keepReply = () => isReply && replies?.set(path, then);

  // Gives the option another continuation, "next" or a reply, and folds the choices. `change` is a
  // function because it runs twice: on the rendered configuration to tell what would be lost, and
  // through `edit` to make the change.
  function goOnWith(next: BotOption['then']) {
    // biome-ignore lint/suspicious/noThenProperty: the service's name; the value is never awaited
    const change = (bot: BotConfigV2) => setOption(bot, place, id, { then: next });
    const apply = () => {
      keepReply();
      edit(change);
      onToggle();
    };
    // Without a nested list no questions can be lost, so the change is made at once. With one, the
    // user confirms first. The message is undefined when another button still leads to the list,
    // because then nothing is removed.
    if (!listId) return apply();
    askFirst(
      {
        title: 'Изменить продолжение?',
        message: describeRemoved(config, change(config), ['С ним', 'ещё ']),
        yes: 'Изменить и удалить вопросы',
        no: 'Сохранить продолжение',
        isDestructive: true,
      },
      apply,
    );
  }

  // Opens the option's list, or first makes one. No confirmation is needed: an existing list
  // stays, and a new one replaces at most a reply, which is kept.
  function askMore() {
    onToggle();
    if (listId) return onOpenList(listId, label);
    keepReply();
    // Made outside the edit, because both the edit and `onOpenList` need the same id. The list and
    // the jump to it go in with one edit; a list added alone would be pruned by the next edit that
    // removes unreachable ones.
    const list = newCustom(config, false);
    edit((bot) => addNestedList(bot, place, id, list));
    onOpenList(list.id, label);
  }

  // The same function previews the loss and carries out the deletion. The question is asked even
  // when no list goes along; the message is then undefined.
  const remove = (bot: BotConfigV2) => deleteOption(bot, place, id);
  const askToDelete = () =>
    askFirst(
      {
        title: 'Удалить вариант?',
        message: describeRemoved(config, remove(config)),
        yes: 'Удалить вариант',
        no: 'Оставить вариант',
        isDestructive: true,
      },
      () => edit(remove),
    );

  // A continuation that fits none of the known forms gets a title that no choice has. So none is
  // marked as chosen, and the value stays until the user picks one.
  const current = listId ? NESTED : isReply ? REPLY : then === 'next' ? NEXT : UNKNOWN_OUTCOME;
  return (
    <View style={[styles.option, { borderColor: colors.border }]}>
      <BotConstructorField
        path={`${path}.label`}
        label={`Подпись варианта ${index + 1}`}
        right={
          <IconButton
            icon={Trash2}
            size="sm"
            tone="sub"
            label={`Удалить вариант ${index + 1}`}
            onPress={askToDelete}
          />
        }
        standsFor={index === 0 ? `scenarios.${scenario.id}.steps.${step.id}.options` : undefined}
      />
      <AppPress
        accessibilityLabel={`Что дальше у варианта ${index + 1}, ${current}`}
        aria-expanded={isOpen}
        onPress={onToggle}
        style={styles.line}
      >
        <AppText style={styles.fill}>
          {'Что дальше: '}
          <Text style={styles.current}>{current}</Text>
        </AppText>
        <AppIcon icon={isOpen ? ChevronUp : ChevronDown} />
      </AppPress>
      {isOpen && (
        <View>
          <Choice
            title={NEXT}
            current={current}
            onPress={() => goOnWith('next')}
            onFold={onToggle}
          />
          <Choice
            title={REPLY}
            current={current}
            onPress={() => goOnWith(replies?.get(path) ?? STANDARD_REPLY)}
            onFold={onToggle}
          />
          <Choice title={NESTED} current={current} disabled={!mayNest} onPress={askMore} />
          {!mayNest && (
            <AppText variant="note" tone="sub">
              {scenario.template === 'ad'
                ? 'В рекламе можно продолжить вопросы или закончить ответом'
                : 'Можно вложить вопросы не глубже двух раз; всего — до 24 списков'}
            </AppText>
          )}
        </View>
      )}
      {isReply && (
        <BotConstructorField
          path={`${path}.then.reply`}
          label={`Ответ варианта ${index + 1}`}
          multiline
        />
      )}
      {listId && (
        <AppButton
          title={`Открыть вопросы: ${label}`}
          variant="secondary"
          onPress={() => onOpenList(listId, label)}
        />
      )}
    </View>
  );
}

type ChoiceProps = {
  title: string;
  current: string;
  disabled?: boolean;
  onPress: () => void;
  /** Called instead when it is chosen already. */
  onFold?: () => void;
};

/**
 * Pressing the chosen row must not apply it again: for a reply that would overwrite the text being
 * edited with the kept or standard one. Such a row calls `onFold` instead. The nested choice
 * passes no `onFold`, so its press opens the list either way.
 */
function Choice({ title, current, disabled, onPress, onFold = onPress }: ChoiceProps) {
  const isChosen = title === current;
  return (
    <AppRow
      nested
      title={title}
      titleLines={0}
      isChosen={isChosen}
      disabled={disabled}
      onPress={isChosen ? onFold : onPress}
    />
  );
}

/**
 * `fill` gives the text the rest of the line, which keeps the chevron at the end and lets a long
 * continuation wrap.
 */
const styles = StyleSheet.create({
  options: { gap: Spacing.md },
  option: { gap: Spacing.sm, padding: Spacing.md, borderWidth: 1, borderRadius: Radius.md },
  line: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  fill: { flex: 1 },
  current: { fontFamily: FontFamily.medium },
});
