import { Alert, AppState } from 'react-native';

export type AlertButton = {
  text?: string;
  style?: 'default' | 'cancel' | 'destructive';
  onPress?: () => void;
};

export type AlertOptions = { cancelable?: boolean; onDismiss?: () => void };

type Question = {
  title: string;
  message?: string;
  buttons: AlertButton[];
  options: AlertOptions;
};

/** The alerts without an answer, the newest last. */
const open: Question[] = [];
let shown: { question: Question } | undefined;

/** A question that is still open when it is asked again counts as dismissed. */
export function showAlert(
  title: string,
  message?: string,
  buttons: AlertButton[] = [{ text: 'OK' }],
  options: AlertOptions = {},
) {
  const same = open.find(
    (each) => each.options.cancelable && each.title === title && each.message === message,
  );
  if (same) {
    open.splice(open.indexOf(same), 1);
    same.options.onDismiss?.();
  }
  open.push({ title, message, buttons, options });
  showNewest();
}

// Android shows one alert at a time: a newer one closes the older one for good, and one that is opened in the
// background is never seen. So each stays in `open`, and is shown again, until it is answered.
function showNewest() {
  const question = open.at(-1);
  if (!question || question === shown?.question || AppState.currentState === 'background') return;
  const showing = { question };
  shown = showing;

  function close(then?: () => void) {
    open.splice(open.indexOf(question as Question), 1);
    if (shown === showing) shown = undefined;
    then?.();
    showNewest();
  }
  const { title, message, buttons, options } = question;
  Alert.alert(
    title,
    message,
    buttons.map((button) => ({ ...button, onPress: () => close(button.onPress) })),
    {
      ...options,
      onDismiss() {
        if (shown === showing) close(options.onDismiss);
      },
    },
  );
}

AppState.addEventListener('change', (state) => {
  if (state === 'active') showNewest();
});
