/*
 * Builds a menu on top of `ValueSheet`, which opens while `value` is set and passes it to `title`
 * and `actions`. Each press goes through `Action`, which asks the action's question if there is
 * one, then runs the action and calls `onClose`.
 */
import type { LucideIcon } from 'lucide-react-native';
import { StyleSheet } from 'react-native';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppRow } from '@/ui/kit/AppRow';
import { AppText } from '@/ui/kit/AppText';
import { type Question, showConfirm } from '@/ui/showConfirm';
import { Spacing } from '@/ui/tokens';
import { ValueSheet, type ValueSheetProps } from './ValueSheet';

export type SheetAction = {
  label: string;
  onPress: () => void;
  icon?: LucideIcon;
  subtitle?: string;
  /** For a list of choices: whether this is the current one. */
  isChosen?: boolean;
  /**
   * Colours the label and icon, and replaces the `isDestructive` of `question`, even when left out
   * here.
   */
  isDestructive?: boolean;
  disabled?: boolean;
  /** Must be confirmed first; "Отмена" leaves the menu open. */
  question?: Question;
};

type Props<T> = ValueSheetProps<T> & {
  title?: (value: T) => string;
  /**
   * Labels serve as keys, so they must differ within one list.
   */
  actions: (value: T) => readonly SheetAction[];
};

/** A sheet with a list of actions for `value`, or of choices. A press closes it. */
export function MenuSheet<T>({ title, actions, ...sheet }: Props<T>) {
  return (
    <ValueSheet {...sheet}>
      {(value) => (
        <>
          {title && (
            <AppText accessibilityRole="header" variant="heading" style={styles.title}>
              {title(value)}
            </AppText>
          )}
          {actions(value).map((action) => (
            <Action key={action.label} action={action} onDone={sheet.onClose} />
          ))}
        </>
      )}
    </ValueSheet>
  );
}

function Action({ action, onDone }: { action: SheetAction; onDone: () => void }) {
  const { label, icon, subtitle, isChosen, isDestructive, disabled, question } = action;

  // The action runs while `value` is still set, since `onClose` resets it afterwards. A promise
  // that `onPress` starts isn't awaited.
  const run = () => {
    action.onPress();
    onDone();
  };
  // Without a question `run` is called within the press itself. After a "no" or a closed dialog
  // nothing runs, and the sheet stays open.
  async function press() {
    if (!question || (await showConfirm({ ...question, isDestructive }))) run();
  }

  return (
    <AppRow
      nested
      title={label}
      titleLines={0}
      subtitle={subtitle}
      subtitleLines={0}
      tone={isDestructive ? 'err' : 'text'}
      left={icon && <AppIcon icon={icon} tone={isDestructive ? 'err' : 'sub'} />}
      isChosen={isChosen}
      disabled={disabled}
      onPress={() => void press()}
    />
  );
}

const styles = StyleSheet.create({ title: { marginBottom: Spacing.sm } });
