export type ToastAction = { label: string; onPress: () => void };

export type Toast = {
  message: string;
  type: 'success' | 'error' | 'info';
  action?: ToastAction;
  durationMs?: number;
};

type Listener = { show: (toast: Toast) => void; dismiss?: (message: string) => void };

let listener: Listener | undefined;

const show =
  (type: Toast['type']) => (message: string, action?: ToastAction, durationMs?: number) =>
    listener?.show({ message, type, action, durationMs });

/** Shows a toast; works outside components too. `toastQueue` decides when it is seen. */
export const toast = { success: show('success'), error: show('error'), info: show('info') };

/** Takes a toast back that is no longer true. */
export const dismissToast = (message: string) => listener?.dismiss?.(message);

/** Only for `toastQueue`: there is a single listener. */
export function onToast(show: Listener['show'], dismiss?: Listener['dismiss']): void {
  listener = { show, dismiss };
}
