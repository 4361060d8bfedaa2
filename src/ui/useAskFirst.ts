import { showAlert } from '@/platform/dialogs/alert';
import { useMounted } from './useMounted';

export type Question = { title: string; message: string; yes: string; isDestructive?: boolean };

/** Returns what runs `act` once the user has agreed, if the screen that asked is still there by then. */
export function useAskFirst() {
  const isMounted = useMounted();
  return ({ title, message, yes, isDestructive }: Question, act: () => void) =>
    showAlert(title, message, [
      { text: 'Отмена', style: 'cancel' },
      {
        text: yes,
        style: isDestructive ? 'destructive' : 'default',
        onPress: () => {
          if (isMounted.current) act();
        },
      },
    ]);
}
