import { showAlert } from '@/platform/dialogs/alert';
import type { Question } from './useAskFirst';

/** Whether the user agrees; a question that is only closed means no. */
export const askWhether = ({ title, message, yes, isDestructive }: Question) =>
  new Promise<boolean>((answer) =>
    showAlert(
      title,
      message,
      [
        { text: 'Отмена', style: 'cancel', onPress: () => answer(false) },
        {
          text: yes,
          style: isDestructive ? 'destructive' : 'default',
          onPress: () => answer(true),
        },
      ],
      { cancelable: true, onDismiss: () => answer(false) },
    ),
  );
