/*
 * Resolves a sheet page, which holds ids only, against the bot being edited, and shows either one
 * question or the whole list of a scenario. The scenario and step are looked up again on each
 * render, so the page follows the edits made on it. Changes go through `edit` as functions from
 * one bot to the next, while moving to another page goes through `onOpenPage`. A question of kind
 * `ad_type` also carries the scenario's privacy notice, whose usual text comes from the flow hints
 * or, failing those, from the templates.
 */
import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { BotScenario, BotStep } from '@/records/bot/botScenario';
import { AppButton } from '@/ui/kit/AppButton';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { AppToggle } from '@/ui/kit/AppToggle';
import { Spacing } from '@/ui/tokens';
import { useBotFlow } from '../../data/botFlow';
import { botTemplatesQuery } from '../../data/botRequests';
import { useBotEditing } from '../botEditing';
import { addStep, findScenario, newStep, patchScenario, patchStep } from '../editBot';
import { BotChoiceEditor } from '../fields/BotChoiceEditor';
import { BotConstructorField } from '../fields/BotConstructorField';
import { BotOutcomeEditor } from '../fields/BotOutcomeEditor';
import { BotStepList } from '../fields/BotStepList';
import { BotStepTypePicker } from '../fields/BotStepTypePicker';
import type { SheetPage } from './useBotSheet';

type OpenPage = (page: SheetPage) => void;

/** One page of the sheet: a question, or all questions of a nested list with what happens to their answers. */
export function BotStepSheet({ page, onOpenPage }: { page: SheetPage; onOpenPage: OpenPage }) {
  const { config } = useBotEditing();
  const scenario = findScenario(config, page.scenarioId);
  const step = scenario?.steps.find(({ id }) => id === page.stepId);
  // A page without a `stepId` is a list and passes here with `step` undefined. Only an id that no
  // longer matches a step, or a missing scenario, ends in the error text.
  if (!scenario || (page.stepId && !step)) {
    return <AppText tone="err">Вопрос больше не существует</AppText>;
  }
  return step ? (
    <StepPage scenario={scenario} step={step} onOpenPage={onOpenPage} />
  ) : (
    <ListPage scenario={scenario} onOpenPage={onOpenPage} />
  );
}

type StepProps = { scenario: BotScenario; step: BotStep; onOpenPage: OpenPage };

function StepPage({ scenario, step, onOpenPage }: StepProps) {
  const { edit } = useBotEditing();
  // Both conditions must hold: a step with the id `what` in a scenario of another template can
  // still be skipped. The toggle is then locked but keeps showing the stored `step.optional`.
  const isRequired =
    scenario.template === 'ad' && ['what', 'materials', 'ad_type'].includes(step.id);
  return (
    <View style={styles.page}>
      <BotConstructorField
        path={`scenarios.${scenario.id}.steps.${step.id}.prompt`}
        label="Текст вопроса"
        multiline
      />
      <AppToggle
        nested
        title="Можно пропустить"
        subtitle={isRequired ? 'Этот вопрос обязателен для маркировки' : undefined}
        disabled={isRequired}
        value={step.optional}
        onValueChange={(optional) =>
          edit((bot) => patchStep(bot, scenario.id, step.id, { optional }))
        }
      />
      {step.kind === 'ad_type' && <PrivacyNotice scenario={scenario} />}
      {step.kind === 'choice' && (
        <BotChoiceEditor
          scenario={scenario}
          step={step}
          onOpenList={(scenarioId) => onOpenPage({ scenarioId })}
        />
      )}
    </View>
  );
}

function ListPage({ scenario, onOpenPage }: { scenario: BotScenario; onOpenPage: OpenPage }) {
  const { edit } = useBotEditing();
  const [isPicking, setIsPicking] = useState(false);
  // The scenario stays the same and only `stepId` is added, which turns the list page into the
  // page of one question.
  const openStep = ({ id }: BotStep) => onOpenPage({ scenarioId: scenario.id, stepId: id });
  return (
    <View style={styles.page}>
      <BotStepList scenario={scenario} onEdit={openStep} onAdd={() => setIsPicking(true)} />
      <BotOutcomeEditor scenario={scenario} />
      <BotStepTypePicker
        isOpen={isPicking}
        onClose={() => setIsPicking(false)}
        onSelect={(kind) => {
          // The step is built outside the edit, so that the object added to the bot and the page
          // opened below share one id.
          const step = newStep(kind, scenario);
          // The page that opens finds its step by id in the edited bot; without this edit it would
          // show that the question no longer exists.
          edit((bot) => addStep(bot, scenario.id, step));
          openStep(step);
        }}
      />
    </View>
  );
}

/** The notice on personal data that an advertiser gets; without one of its own the bot uses the service's. */
function PrivacyNotice({ scenario }: { scenario: BotScenario }) {
  const { edit } = useBotEditing();
  const { flow } = useBotFlow();
  // One path serves both as the key of the hint and as the field that the editor below writes.
  const path = `scenarios.${scenario.id}.privacy_notice`;
  const hint = flow?.fields[path];
  // `||` rather than `??` lets an empty default give way to the preview text, and an empty preview
  // count as unknown.
  const known = hint?.default_value || hint?.preview_text;
  // With no flow loaded yet `known` is undefined too, so the templates may be requested before the
  // hints arrive. Once a hint has text, the query is disabled.
  const templates = useQuery({ ...botTemplatesQuery, enabled: !known });
  const template = templates.data?.find(({ template }) => template === 'ad');
  // The error gives way while a retry is running. The reset button depends on `null` alone, so a
  // notice emptied to '' still counts as the scenario's own and can be reset.
  return (
    <>
      <AppText variant="note" tone="sub">
        Варианты рекламодателя задаются правилами маркировки
      </AppText>
      <BotConstructorField
        path={path}
        label="Уведомление об обработке данных"
        fallback={known || template?.privacy_notice || ''}
        multiline
      />
      {templates.error && !templates.isFetching && (
        <View>
          <AppText variant="note" tone="err" accessibilityRole="alert">
            Не удалось загрузить обычный текст уведомления
          </AppText>
          <AppLink title="Повторить уведомление" onPress={() => void templates.refetch()} />
        </View>
      )}
      {scenario.privacy_notice !== null && (
        <AppButton
          title="Вернуть как было"
          variant="secondary"
          onPress={() => edit((bot) => patchScenario(bot, scenario.id, { privacy_notice: null }))}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({ page: { gap: Spacing.lg } });
