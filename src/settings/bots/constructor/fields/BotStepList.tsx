/*
 * Lists the questions of a scenario with controls to open, move, delete and add them. Opening and
 * adding are left to the caller through onEdit and onAdd, while moving and deleting go straight to
 * the bot through edit. Each row gets the whole scenario, because whether a step is locked, can
 * move or cuts off later questions can't be told from the step alone.
 */
import ArrowDown from 'lucide-react-native/icons/arrow-down';
import ArrowUp from 'lucide-react-native/icons/arrow-up';
import List from 'lucide-react-native/icons/list';
import X from 'lucide-react-native/icons/x';
import { StyleSheet, View } from 'react-native';
import type { BotScenario, BotStep } from '@/records/bot/botScenario';
import { getKnown } from '@/records/recordReader';
import { Labelled } from '@/ui/form/Labelled';
import { AppButton } from '@/ui/kit/AppButton';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { Spacing } from '@/ui/tokens';
import { useConfirm } from '@/ui/useConfirm';
import { useBotEditing } from '../botEditing';
import {
  canMoveStep,
  deleteStep,
  describeRemoved,
  isLockedStep,
  MAX_STEPS,
  moveStep,
} from '../editBot';
import { describeUnasked } from './describeUnasked';
import { stepIcons } from './stepIcons';

type Props = { scenario: BotScenario; onEdit: (step: BotStep) => void; onAdd: () => void };

/** The questions of a button or of a nested list. */
export function BotStepList({ scenario, onEdit, onAdd }: Props) {
  const { steps } = scenario;
  // A scenario that already holds more than MAX_STEPS is full too, so the comparison isn't a plain
  // equality.
  const isFull = steps.length >= MAX_STEPS;
  return (
    <Labelled label="Вопросы">
      {steps.map((step, index) => {
        // Undefined for the last step, which has no questions below it, and for a step whose
        // options all go on to the next one.
        const unasked = describeUnasked(scenario, step);
        return (
          <View key={step.id}>
            <Step scenario={scenario} step={step} index={index} onEdit={() => onEdit(step)} />
            {unasked && (
              <AppText variant="note" tone="warn">
                {unasked}
              </AppText>
            )}
          </View>
        );
      })}
      <AppButton title="+ Шаг" variant="secondary" disabled={isFull} onPress={onAdd} />
      {isFull && (
        <AppText variant="note" tone="sub">
          Можно добавить до 10 вопросов
        </AppText>
      )}
    </Labelled>
  );
}

type StepProps = { scenario: BotScenario; step: BotStep; index: number; onEdit: () => void };

/**
 * Shown under the prompt and also added to the accessibility label of the row, so both must make
 * sense with this wording.
 */
const LOCKED = 'нужен для маркировки';

/**
 * One row of the list. A locked step can still be opened by a press, but it gets neither arrows
 * nor a delete button.
 */
function Step({ scenario, step, index, onEdit }: StepProps) {
  const { config, edit } = useBotEditing();
  const askFirst = useConfirm();
  // The same change serves twice: applied to the current config it tells what would disappear, and
  // after the confirmation it is passed to edit. This relies on deleteStep returning a new bot; if
  // it altered the one it is given, merely asking would already delete the question.
  const remove = (bot: typeof config) => deleteStep(bot, scenario.id, step.id);
  const askToDelete = () =>
    askFirst(
      {
        title: 'Удалить вопрос?',
        message: describeRemoved(config, remove(config)),
        yes: 'Удалить вопрос',
        no: 'Оставить вопрос',
        isDestructive: true,
      },
      () => edit(remove),
    );
  // The lock hides all controls of the row. For other steps canMoveStep is asked once for -1, up,
  // and once for 1, down, so a direction that isn't allowed has no arrow at all instead of a
  // disabled one.
  const isLocked = isLockedStep(scenario, step);
  return (
    <View style={styles.row}>
      <AppPress
        accessibilityLabel={`Изменить вопрос ${index + 1}: ${step.prompt}${isLocked ? `, ${LOCKED}` : ''}`}
        onPress={onEdit}
        style={styles.step}
      >
        <AppIcon icon={getKnown(stepIcons, step.kind) ?? List} />
        <View style={styles.texts}>
          <AppText numberOfLines={2}>{`${index + 1}. ${step.prompt}`}</AppText>
          {isLocked && (
            <AppText variant="note" tone="sub">
              {LOCKED}
            </AppText>
          )}
        </View>
      </AppPress>
      {!isLocked && (
        <>
          {[-1, 1].map((by) =>
            canMoveStep(scenario, index, by) ? (
              <IconButton
                key={by}
                icon={by < 0 ? ArrowUp : ArrowDown}
                size="sm"
                tone="sub"
                label={`${by < 0 ? 'Выше' : 'Ниже'}: вопрос ${index + 1}`}
                onPress={() => edit((bot) => moveStep(bot, scenario.id, index, by))}
                style={styles.control}
              />
            ) : null,
          )}
          <IconButton
            icon={X}
            size="sm"
            tone="err"
            label={`Удалить вопрос ${index + 1}`}
            onPress={askToDelete}
            style={styles.control}
          />
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  step: {
    flex: 1,
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
  },
  texts: { flex: 1 },
  control: { width: 36 },
});
