/*
 * Puts a question in an alert with two buttons, of which only the second has a handler, so
 * cancelling runs nothing.
 */
import { showAlert } from '@/platform/alert';

export type Question = { title: string; message: string; yes: string; isDestructive?: boolean };

/** Runs `act` once the user has agreed. */
export function askFirst({ title, message, yes, isDestructive }: Question, act: () => void) {
  showAlert(title, message, [
    { text: 'Отмена', style: 'cancel' },
    { text: yes, style: isDestructive ? 'destructive' : 'default', onPress: act },
  ]);
}
