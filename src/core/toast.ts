export type ToastAction = { label: string; onPress: () => void };

export type Toast = {
  message: string;
  type: 'success' | 'error' | 'info';
  action?: ToastAction;
  durationMs?: number;
};

let listener: ((toast: Toast) => void) | null = null;
/** A toast shown while `ToastOverlay` remounts after a change of account. */
let waiting: Toast | undefined;

const show =
  (type: Toast['type']) => (message: string, action?: ToastAction, durationMs?: number) =>
    listener?.({ message, type, action, durationMs });

/** Shows a toast; works outside components too. The newest replaces the one on screen. */
export const toast = { success: show('success'), error: show('error'), info: show('info') };

/** Only for `ToastOverlay`: there is a single listener. */
export function onToast(next: (toast: Toast) => void): () => void {
  listener = next;
  if (waiting) next(waiting);
  waiting = undefined;
  return () => {
    listener = (toast) => {
      waiting = toast;
    };
  };
}
