import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { findCommunity } from '@/core/community/communityIds';
import { quoteName } from '@/core/community/communityNames';
import { useStableCallbacks } from '@/core/useStableCallbacks';
import type { BotConfigV2 } from '@/records/bot/bot';
import { type BotIssue, issueLocation, localIssues } from '@/records/bot/botIssues';
import type { BotScenario } from '@/records/bot/botScenario';
import { MAX_MENU_BUTTONS } from '@/records/bot/validateBotV2';
import { AppButton } from '@/ui/kit/AppButton';
import { AppText } from '@/ui/kit/AppText';
import { SettingsCard } from '@/ui/settings/SettingsCard';
import { Spacing } from '@/ui/tokens';
import { useConfirm } from '@/ui/useConfirm';
import { useDebouncedValue } from '@/ui/useDebouncedValue';
import { useSettingsForm } from '../../form/SettingsFormProvider';
import { useBotFlow } from '../data/botFlow';
import { useBotConfigDraft } from '../data/useBotConfigDraft';
import { BotMenuButton, type MenuActions } from './BotMenuButton';
import { BotTemplateSheet } from './BotTemplateSheet';
import { type BotEdit, BotEditingProvider, useBotEditing } from './botEditing';
import {
  addScenario,
  addStep,
  deleteMenu,
  describeRemoved,
  MAX_SCENARIOS,
  moveMenu,
  newCustom,
  newFromTemplate,
  newStep,
  patchScenario,
} from './editBot';
import { BotConstructorField } from './fields/BotConstructorField';
import { BotOutcomeEditor } from './fields/BotOutcomeEditor';
import { BotStepList } from './fields/BotStepList';
import { BotStepTypePicker } from './fields/BotStepTypePicker';
import { findIssuePlace, findIssuesBelow, ISSUES_DELAY_MS } from './issuePlaces';
import { useOpenBotSheet } from './sheets/BotSheets';

type Props = {
  groupId: string;
  config: BotConfigV2;
  /** What the service has refused. */
  issue?: BotIssue;
  onTest: (scenarioId: string) => void;
};

/** The buttons of the bot's menu, with their questions and what happens to the answers. */
export function BotMenuEditor({ groupId, config, issue, onTest }: Props) {
  const { group, setBot } = useBotConfigDraft(groupId);
  const { settings, botIssue } = useSettingsForm();
  const { commitField } = useBotFlow();
  const openSheet = useOpenBotSheet();
  const [expandedId, setExpandedId] = useState<string>();
  const [refusedId, setRefusedId] = useState<string>();
  const [isPicking, setIsPicking] = useState(false);
  const [focus, setFocus] = useState<{ field: string }>();
  const issues = findIssues(useDebouncedValue(config, ISSUES_DELAY_MS), refusedId, issue);

  // Once for each refusal: a letter typed into another button must not unfold this one again.
  const [lastIssue, setLastIssue] = useState<BotIssue>();
  if (issue !== lastIssue) {
    setLastIssue(issue);
    const place = issue && findIssuePlace(config, issue);
    // The test dialogue answers at any time, also while somebody types into another button.
    const isFromSave = issue === botIssue;
    if (place) setExpandedId((open) => (isFromSave ? undefined : open) ?? place.buttonId);
  }

  const commit = () => commitField?.('scenarios');
  function edit(change: BotEdit, isTyping = false) {
    setBot(change);
    if (!isTyping) commit();
  }

  function add(button: BotScenario) {
    edit((bot) => addScenario(bot, button));
    setExpandedId(button.id);
  }

  function showIssue(shown: BotIssue) {
    const place = findIssuePlace(config, shown);
    if (!place) return;
    setExpandedId(place.buttonId);
    const request = { field: shown.field };
    if (place.page) openSheet({ pages: [place.page] }, { focus: request });
    else setFocus(request);
  }

  const actions = useStableCallbacks<MenuActions>({
    expand: (id) => setExpandedId(id === expandedId ? undefined : id),
    test: onTest,
    move: (id, by) => edit((bot) => moveMenu(bot, id, by)),
    toggle(id, enabled) {
      const switched = (bot: BotConfigV2) => patchScenario(bot, id, { enabled });
      const after = switched(config);
      const [problem] = enabled ? findIssuesBelow(after, id, localIssues(after)) : [];
      setRefusedId(problem && id);
      if (problem) showIssue(problem);
      else edit(switched);
    },
  });

  const saved = findCommunity(settings?.groups, groupId);
  const isBotOn = group?.bot_enabled === true || saved?.bot_enabled === true;
  const buttons = config.scenarios.filter(({ in_menu }) => in_menu);
  const isMenuFull = buttons.length >= MAX_MENU_BUTTONS;
  const isFull = isMenuFull || config.scenarios.length >= MAX_SCENARIOS;
  const [first] = issues;
  return (
    <SettingsCard>
      <AppText variant="heading" accessibilityRole="header">
        Что бот умеет
      </AppText>
      {first && (
        <View style={styles.issue}>
          <AppText tone="err" accessibilityRole="alert">
            {issueLocation(config, first).description}
          </AppText>
          <AppButton title="Показать" variant="secondary" onPress={() => showIssue(first)} />
        </View>
      )}
      {buttons.length === 0 && (
        <AppText tone="sub">Добавьте кнопку меню из шаблона или задайте свои вопросы</AppText>
      )}
      <BotEditingProvider
        value={{
          config,
          edit,
          issues,
          focus,
          onFieldLeft: commit,
          onFocused: () => setFocus(undefined),
        }}
      >
        {buttons.map((button, index) => (
          <BotMenuButton
            key={button.id}
            button={button}
            isFirst={index === 0}
            isLast={index === buttons.length - 1}
            isBotOn={isBotOn}
            problem={findIssuesBelow(config, button.id, issues)[0]?.message}
            actions={actions}
          >
            {button.id === expandedId ? <ButtonEditor button={button} /> : undefined}
          </BotMenuButton>
        ))}
      </BotEditingProvider>
      <AppButton
        title="+ Из шаблона"
        variant="secondary"
        disabled={isFull}
        onPress={() => setIsPicking(true)}
      />
      <AppButton
        title="+ Своя кнопка"
        variant="secondary"
        disabled={isFull}
        onPress={() => add(newCustom(config))}
      />
      {isMenuFull && <AppText tone="sub">В меню можно добавить до 8 кнопок</AppText>}
      <BotTemplateSheet
        isOpen={isPicking}
        hasAd={config.scenarios.some(({ template }) => template === 'ad')}
        onClose={() => setIsPicking(false)}
        onPick={(template) => add(newFromTemplate(config, template))}
      />
    </SettingsCard>
  );
}

/** The refused issue, then all others, then those that keep the refused button from being switched on. */
function findIssues(config: BotConfigV2, refusedId?: string, issue?: BotIssue): BotIssue[] {
  const known = issue ? [issue] : [];
  const add = (more: readonly BotIssue[]) =>
    known.push(...more.filter(({ field }) => !known.some((other) => other.field === field)));
  add(localIssues(config));
  if (refusedId) {
    const switchedOn = patchScenario(config, refusedId, { enabled: true });
    add(findIssuesBelow(switchedOn, refusedId, localIssues(switchedOn)));
  }
  return known;
}

function ButtonEditor({ button }: { button: BotScenario }) {
  const { config, edit } = useBotEditing();
  const openSheet = useOpenBotSheet();
  const askFirst = useConfirm();
  const [isPicking, setIsPicking] = useState(false);
  const { id, label, template } = button;
  const path = `scenarios.${id}`;
  const remove = (bot: BotConfigV2) => deleteMenu(bot, id);
  const askToDelete = () =>
    askFirst(
      {
        title: `Удалить кнопку ${quoteName(label)}?`,
        message: describeRemoved(config, remove(config), ['Вместе с ней', '']),
        yes: 'Да, удалить кнопку',
        no: 'Оставить кнопку',
        isDestructive: true,
      },
      () => edit(remove),
    );
  return (
    <View style={styles.editor}>
      <BotConstructorField path={`${path}.label`} label="Подпись кнопки меню" counter />
      <BotConstructorField
        path={`${path}.emoji`}
        label="Эмодзи кнопки"
        toStored={(text) => (text.trim() ? text : null)}
      />
      {template === 'ad' && (
        <BotConstructorField
          path={`${path}.price`}
          label="Цена"
          placeholder="Пусто — в условиях будет «уточнит админ»"
        />
      )}
      <BotStepList
        scenario={button}
        onEdit={(step) => openSheet({ pages: [{ scenarioId: id, stepId: step.id }] })}
        onAdd={() => setIsPicking(true)}
      />
      <BotStepTypePicker
        isOpen={isPicking}
        onClose={() => setIsPicking(false)}
        onSelect={(kind) => {
          const step = newStep(kind, button);
          edit((bot) => addStep(bot, id, step));
          openSheet(
            { pages: [{ scenarioId: id, stepId: step.id }] },
            { base: addStep(config, id, step) },
          );
        }}
      />
      <BotOutcomeEditor scenario={button} />
      <AppButton title="Удалить кнопку" variant="danger" onPress={askToDelete} />
    </View>
  );
}

const styles = StyleSheet.create({
  issue: { gap: Spacing.sm },
  editor: { gap: Spacing.lg, paddingBottom: Spacing.sm },
});
