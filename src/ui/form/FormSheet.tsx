import { type ReactNode, useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { tellError } from '@/core/errors/tellError';
import { AppButton } from '@/ui/kit/AppButton';
import { AppText } from '@/ui/kit/AppText';
import { ValueSheet, type ValueSheetProps } from '@/ui/sheets/ValueSheet';
import { Spacing } from '@/ui/tokens';
import { askToDiscard } from './useLeaveGuard';

type Props<T> = Omit<ValueSheetProps<T>, 'dismissible' | 'leaveQuestion'> & {
  title: (value: T) => string;
  /** The fields; `isBusy` while they are being sent. */
  children: (value: T, isBusy: boolean) => ReactNode;
  /** The label of the main button. */
  submit: string;
  /** Replaces `submit` while the fields are being sent. */
  busyTitle?: string;
  isDestructive?: boolean;
  /** Something is missing or wrong in the fields. */
  disabled?: boolean;
  /** The user has typed something, so closing the sheet asks first. */
  isChanged?: boolean;
  /** Shows "Отмена", for long forms that cover the backdrop. */
  canCancel?: boolean;
  /** The sheet closes when this resolves, unless with false. An error is shown as a toast, and the sheet stays. */
  onSubmit: (value: T) => Promise<unknown>;
};

/** Says that only the input of this sheet is lost, not the post that is being written below it. */
const ONLY_THIS = { message: 'Введённое в этом окне будет потеряно. Выйти?' };

/** A sheet with a few fields about `value`, which one button sends. */
export function FormSheet<T>({
  title,
  children,
  submit,
  busyTitle,
  isDestructive = false,
  disabled = false,
  isChanged = false,
  canCancel = false,
  onSubmit,
  ...sheet
}: Props<T>) {
  const [isBusy, setIsBusy] = useState(false);
  const isSending = useRef(false);
  const isOpen = useRef(false);
  useEffect(() => {
    isOpen.current = sheet.value !== null && sheet.value !== undefined;
  }, [sheet.value]);

  async function send(value: T) {
    // Ignores a double tap, and a tap on the sheet while it is closing.
    if (isSending.current || !isOpen.current) return;
    isSending.current = true;
    setIsBusy(true);
    try {
      if ((await onSubmit(value)) !== false) sheet.onClose();
    } catch (error) {
      tellError(error);
    }
    isSending.current = false;
    setIsBusy(false);
  }

  return (
    <ValueSheet
      {...sheet}
      dismissible={!isBusy}
      leaveQuestion={isChanged ? (leave) => askToDiscard(leave, ONLY_THIS) : undefined}
    >
      {(value) => (
        <View style={styles.form}>
          <AppText accessibilityRole="header" variant="heading">
            {title(value)}
          </AppText>
          {children(value, isBusy)}
          <AppButton
            title={submit}
            busyTitle={busyTitle}
            variant={isDestructive ? 'danger' : 'primary'}
            loading={isBusy}
            disabled={disabled}
            onPress={() => void send(value)}
          />
          {canCancel && (
            <AppButton
              title="Отмена"
              variant="secondary"
              disabled={isBusy}
              onPress={() => (isChanged ? askToDiscard(sheet.onClose, ONLY_THIS) : sheet.onClose())}
            />
          )}
        </View>
      )}
    </ValueSheet>
  );
}

const styles = StyleSheet.create({ form: { gap: Spacing.lg } });
