/*
 * Shows a sheet for the action in `edited` and sends each change back as a whole new action
 * through its `onChange`. It keeps no copy, so what it shows follows the caller's form. For a stop
 * word, a toggle comes first, and the fields are shown only while the word doesn't share the
 * common action.
 */
import { StyleSheet, View } from 'react-native';
import type { RuleAction } from '@/records/settings/guard';
import { Labelled } from '@/ui/form/Labelled';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { AppToggle } from '@/ui/kit/AppToggle';
import { ValueSheet } from '@/ui/sheets/ValueSheet';
import { Spacing } from '@/ui/tokens';
import { OptionalBanTermChips } from '../data/BanTermChips';
import { ReplyTemplateField } from './ReplyTemplateField';

/**
 * What the sheet needs to know about a rule, whichever rule it is. `onChange` expects a complete
 * `RuleAction`, so the sheet spreads the current action and replaces one part of it.
 */
export type EditedAction = {
  title: string;
  action: RuleAction;
  onChange: (action: RuleAction) => void;
  /** Offers a variable for the stop word in the community's answer. */
  showWordVar?: boolean;
  /** For a single stop word: whether it has the action of all stop words, and what that action is. */
  inherit?: { enabled: boolean; summary: string; onToggle: (isOn: boolean) => void };
};

/**
 * `edited` is passed to `ValueSheet` as its value; undefined means that nothing is being edited.
 */
type Props = { edited: EditedAction | undefined; onClose: () => void };

/**
 * Edits what happens when a rule is broken, besides the removal of the comment. Each change is passed on at
 * once.
 */
export function RuleActionSheet({ edited, onClose }: Props) {
  // Without `inherit` the fields are always there, since `!undefined` is true. Choosing no ban
  // also clears `ban_on_repeat`: its toggle is hidden without a ban, and would otherwise leave an
  // invisible true behind. Changing one ban term for another keeps the flag, but a ban that is
  // removed and chosen again starts with it off.
  return (
    <ValueSheet value={edited} onClose={onClose} snapPoints={['85%']}>
      {({ title, action, onChange, showWordVar = false, inherit }) => (
        <View style={styles.fields}>
          <View style={styles.top}>
            <AppText variant="heading" accessibilityRole="header" style={styles.title}>
              {title}
            </AppText>
            <AppLink title="Готово" onPress={onClose} />
          </View>
          {inherit && (
            <AppToggle
              nested
              title="Как у всех стоп-слов"
              subtitle={`Сейчас: ${inherit.summary}`}
              value={inherit.enabled}
              onValueChange={inherit.onToggle}
            />
          )}
          {!inherit?.enabled && (
            <>
              <ReplyTemplateField
                value={action.reply}
                onChange={(reply) => onChange({ ...action, reply })}
                showWordVar={showWordVar}
              />
              <Labelled label="Блокировать автора">
                <OptionalBanTermChips
                  value={action.ban}
                  onChange={(ban) =>
                    onChange({
                      ...action,
                      ban,
                      ban_on_repeat: ban !== null && action.ban_on_repeat,
                    })
                  }
                />
              </Labelled>
              {action.ban && (
                <AppToggle
                  nested
                  title="Только за повторное нарушение"
                  subtitle="Первое нарушение — удалить, повторное — ещё и заблокировать"
                  value={action.ban_on_repeat}
                  onValueChange={(ban_on_repeat) => onChange({ ...action, ban_on_repeat })}
                />
              )}
            </>
          )}
        </View>
      )}
    </ValueSheet>
  );
}

const styles = StyleSheet.create({
  top: { flexDirection: 'row', alignItems: 'center', gap: Spacing.md },
  title: { flex: 1 },
  fields: { gap: Spacing.lg },
});
