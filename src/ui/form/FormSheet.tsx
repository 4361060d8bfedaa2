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
  /** The word on the main button. */
  submit: string;
  isDestructive?: boolean;
  /** Something is missing or wrong in the fields. */
  disabled?: boolean;
  /** Holds what the user typed, so that nothing closes it without a question. */
  isChanged?: boolean;
  /** For long forms, where the ways out of a sheet are out of sight. */
  canCancel?: boolean;
  /** The sheet closes when it resolves, and stays with the reason when it fails. False: stay without a word. */
  onSubmit: (value: T) => Promise<unknown>;
};

/** What lies under the sheet, such as a post being written, stays as it is. */
const ONLY_THIS = { message: 'Введённое в этом окне будет потеряно. Выйти?' };

/** A few fields about the chosen thing, sent by one button. */
export function FormSheet<T>({
  title,
  children,
  submit,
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
    // A double press sends once. A sheet that slides away is not drawn anew, and can still be pressed.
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
