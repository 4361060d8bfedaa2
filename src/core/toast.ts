export type ToastAction = { label: string; onPress: () => void };

export type Toast = {
  message: string;
  type: 'success' | 'error' | 'info';
  action?: ToastAction;
  durationMs?: number;
};

let listener: ((toast: Toast) => void) | null = null;
/** Said while one account's screens made room for the next ones. */
let waiting: Toast | undefined;

const show =
  (type: Toast['type']) => (message: string, action?: ToastAction, durationMs?: number) =>
    listener?.({ message, type, action, durationMs });

/** Callable from anywhere. The newest toast replaces the one on screen. */
export const toast = { success: show('success'), error: show('error'), info: show('info') };

/** For `ToastOverlay` alone: there is one listener. */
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
