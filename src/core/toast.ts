export type ToastAction = { label: string; onPress: () => void };

export type Toast = {
  message: string;
  type: 'success' | 'error' | 'info';
  action?: ToastAction;
  durationMs?: number;
};

let listener: ((toast: Toast) => void) | null = null;
/** For `ToastOverlay`, while it remounts after a change of account. */
let waiting: Toast | undefined;
/** Nobody reads a toast in less time. */
const READABLE_MS = 1000;

const show =
  (type: Toast['type']) => (message: string, action?: ToastAction, durationMs?: number) =>
    listener?.({ message, type, action, durationMs });

/** Shows a toast; works outside components too. The newest replaces the one on screen. */
export const toast = { success: show('success'), error: show('error'), info: show('info') };

/** Only for `ToastOverlay`: there is a single listener. */
export function onToast(next: (toast: Toast) => void): () => void {
  let last: { toast: Toast; shownAt: number } | undefined;
  listener = (toast) => {
    last = { toast, shownAt: Date.now() };
    next(toast);
  };
  if (waiting) listener(waiting);
  waiting = undefined;
  return () => {
    // A post can go out just before the service ends the sign-in. The action belongs to the account that was left.
    if (last && Date.now() - last.shownAt < READABLE_MS)
      waiting = { ...last.toast, action: undefined };
    listener = (toast) => {
      waiting = toast;
    };
  };
}
