import { Alert, AppState } from 'react-native';
import { showAlert } from './alert';

type Shown = Parameters<typeof Alert.alert>;

/** Plays Android, which shows one alert at a time: a newer one dismisses it. */
let seen: Shown | undefined;

jest.spyOn(Alert, 'alert').mockImplementation((...alert: Shown) => {
  const last = seen;
  seen = alert;
  last?.[3]?.onDismiss?.();
});

function press(index: number) {
  const [, , buttons] = seen ?? [];
  seen = undefined;
  (buttons?.[index]?.onPress as (() => void) | undefined)?.();
}

test('a question that a newer alert covers comes back and keeps its answers', () => {
  const answers: string[] = [];
  const options = { cancelable: true, onDismiss: () => answers.push('dismissed') };
  showAlert('Выйти?', '', [{ onPress: () => answers.push('stay') }], options);
  showAlert('Пост вышел, но есть замечание');
  expect(seen?.[0]).toBe('Пост вышел, но есть замечание');
  press(0);
  expect(seen?.[0]).toBe('Выйти?');
  expect(answers).toEqual([]);
  press(0);
  expect(answers).toEqual(['stay']);
  expect(seen).toBeUndefined();
});

test('a question that is asked again, as for a second notification, is answered once', () => {
  const answers: string[] = [];
  for (const name of ['first', 'second']) {
    const answer = (how: string) => () => answers.push(`${name} ${how}`);
    const options = { cancelable: true, onDismiss: answer('dismissed') };
    showAlert('Выйти?', '', [{ onPress: answer('agreed') }], options);
  }
  press(0);
  expect(answers).toEqual(['first dismissed', 'second agreed']);
  expect(seen).toBeUndefined();
});

test('an alert that comes while the app is away waits for its return', () => {
  const listeners = jest.mocked(AppState.addEventListener).mock.calls;
  AppState.currentState = 'background';
  showAlert('Пост не вышел');
  expect(seen).toBeUndefined();
  AppState.currentState = 'active';
  for (const [, listener] of listeners) listener('active');
  expect(seen?.[0]).toBe('Пост не вышел');
});
