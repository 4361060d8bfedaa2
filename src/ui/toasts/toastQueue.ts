import { AppState } from 'react-native';
import { onToast, type Toast } from '@/core/toast';

/** Nobody reads a toast in less time. */
const READABLE_MS = 1500;

type Display = { show: (toast: Toast) => void; hide: (toast: Toast) => void };

let display: Display | undefined;
let shown: Toast | undefined;
/** False until the toast on screen could be read, in an app that the user sees. */
let isRead = true;
let reading: ReturnType<typeof setTimeout> | undefined;
/** What comes while a failure can't have been read yet: further failures, and the newest of all others. */
let waiting: Toast[] = [];

onToast(function add(toast) {
  const isFailureUnread = !isRead && shown?.type === 'error' && shown.message !== toast.message;
  waiting = waiting.filter((each) => each.type === 'error' && each.message !== toast.message);
  if (isFailureUnread) waiting.push(toast);
  else show(toast);
}, dismiss);

function show(toast: Toast) {
  shown = toast;
  isRead = false;
  clearTimeout(reading);
  if (!display) return;
  display.show(toast);
  if (!isAppHidden()) reading = setTimeout(showNext, READABLE_MS);
}

function showNext() {
  isRead = true;
  const next = waiting.shift();
  if (next) show(next);
}

/** The user has read the toast, or it is no longer true. */
export function dismiss(message: string) {
  waiting = waiting.filter((each) => each.message !== message);
  if (shown?.message !== message) return;
  display?.hide(shown);
  shown = undefined;
  clearTimeout(reading);
  showNext();
}

const isAppHidden = () =>
  AppState.currentState === 'background' || AppState.currentState === 'inactive';

AppState.addEventListener('change', () => {
  if (isRead || !shown) return;
  clearTimeout(reading);
  if (!isAppHidden()) show(shown);
});

/**
 * Shows the toasts on screen. The newest replaces the one before, but not a failure that nobody could read yet: then it
 * waits. The returned function ends that, as when a change of account remounts everything; what could not be read by
 * then is shown again.
 */
export function displayToasts(next: Display): () => void {
  display = next;
  if (shown && !isRead) show(shown);
  return () => {
    display = undefined;
    clearTimeout(reading);
    // An action belongs to the account that was left.
    const withoutAction = (toast: Toast) => ({ ...toast, action: undefined });
    shown = shown && withoutAction(shown);
    waiting = waiting.map(withoutAction);
  };
}
