import { showAlert } from '@/platform/dialogs/alert';

export type Question = {
  title: string;
  message?: string;
  yes: string;
  /** "Отмена", unless another word is plainer. */
  no?: string;
  /** Something is lost by `yes`. */
  isDestructive?: boolean;
};

/** Whether the user agrees: `if (await showConfirm({ title: 'Удалить?', yes: 'Удалить' })) …`. Only closed, it means no. */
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
