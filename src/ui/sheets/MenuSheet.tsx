import type { LucideIcon } from 'lucide-react-native';
import Check from 'lucide-react-native/icons/check';
import { StyleSheet, View } from 'react-native';
import { showAlert } from '@/platform/dialogs/alert';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';
import { ValueSheet, type ValueSheetProps } from './ValueSheet';

export type SheetAction = {
  label: string;
  onPress: () => void;
  icon?: LucideIcon;
  subtitle?: string;
  /** For a list of choices: whether this is the present one. */
  isChosen?: boolean;
  /** Loses something. */
  isDestructive?: boolean;
  disabled?: boolean;
  /** Asked first; "Отмена" leaves the menu open. */
  question?: { title: string; message?: string; yes: string };
};

type Props<T> = ValueSheetProps<T> & {
  title?: (value: T) => string;
  actions: (value: T) => readonly SheetAction[];
};

/** What can be done with the chosen thing, or what can be chosen for it. A press closes the sheet. */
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
  const tone = isDestructive ? 'err' : isChosen ? 'accent' : 'text';

  const run = () => {
    action.onPress();
    onDone();
  };
  const ask = ({ title, message, yes }: NonNullable<typeof question>) =>
    showAlert(title, message, [
      { text: 'Отмена', style: 'cancel' },
      { text: yes, style: isDestructive ? 'destructive' : 'default', onPress: run },
    ]);

  return (
    <AppPress
      onPress={() => (question ? ask(question) : run())}
      disabled={disabled}
      accessibilityRole={isChosen === undefined ? 'button' : 'radio'}
      accessibilityLabel={label}
      aria-checked={isChosen}
      style={styles.action}
    >
      {icon && <AppIcon icon={icon} tone={isDestructive ? 'err' : 'sub'} />}
      <View style={styles.texts}>
        <AppText variant="row" tone={tone}>
          {label}
        </AppText>
        {subtitle && (
          <AppText variant="note" tone="sub">
            {subtitle}
          </AppText>
        )}
      </View>
      {isChosen && <AppIcon icon={Check} tone="accent" />}
    </AppPress>
  );
}

const styles = StyleSheet.create({
  title: { marginBottom: Spacing.sm },
  action: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.md,
    minHeight: 48,
    paddingVertical: Spacing.sm,
  },
  texts: { flex: 1 },
});
