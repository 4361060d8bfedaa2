import { showAlert } from '@/platform/dialogs/alert';

export type Question = {
  title: string;
  message?: string;
  yes: string;
  /** "Отмена" by default. */
  no?: string;
  /** `yes` deletes or discards something. */
  isDestructive?: boolean;
};

/**
 * Asks the user to confirm: `if (await showConfirm({ title: 'Удалить?', yes: 'Удалить' })) …`. False also when he
 * closes the dialog.
 */
export const showConfirm = ({
  title,
  message,
  yes,
  no = 'Отмена',
  isDestructive = false,
}: Question) =>
  new Promise<boolean>((answer) =>
    showAlert(
      title,
      message,
      [
        { text: no, style: 'cancel', onPress: () => answer(false) },
        {
          text: yes,
          style: isDestructive ? 'destructive' : 'default',
          onPress: () => answer(true),
        },
      ],
      { cancelable: true, onDismiss: () => answer(false) },
    ),
  );
