/*
 * Drives the toast queue through a fake display that records what it is told to show. The queue
 * keeps its state in the module, so it outlives a test; fake timers and a settable app state
 * decide when a toast counts as read.
 */
import { AppState } from 'react-native';
import { dismissToast, toast } from '@/core/toast';
import { displayToasts } from './toastQueue';

/**
 * The queue subscribes once, while it is imported, so its listener is the second argument of the
 * first recorded call.
 */
const [[, changeAppState]] = jest.mocked(AppState.addEventListener).mock.calls as [
  [string, () => void],
];

/**
 * The state is set before the call, because the listener takes no argument and reads
 * `AppState.currentState`.
 */
function setAppState(state: 'active' | 'background') {
  AppState.currentState = state;
  changeAppState();
}

/** What is on screen, in its order. */
let seen: string[];
let unmount: () => void;
const mount = () => {
  unmount = displayToasts({
    show: ({ message, action }) => seen.push(action ? `${message} + action` : message),
    hide: () => {},
  });
};

beforeEach(() => {
  jest.useFakeTimers();
  AppState.currentState = 'active';
  seen = [];
  mount();
});

// The timers run before the unmount, which would cancel them: a toast still unread would then be
// shown again in the next test.
afterEach(() => {
  jest.runAllTimers();
  unmount();
});

test('a toast that nobody could read yet is shown again after a change of account', () => {
  toast.success('История опубликована', { label: 'Открыть', onPress: () => {} });
  unmount();
  mount();
  expect(seen).toEqual(['История опубликована + action', 'История опубликована']);
  jest.runAllTimers();
  unmount();
  mount();
  expect(seen).toHaveLength(2);
});

test('a failure is not replaced before it could be read; all else is', () => {
  toast.info('Проверяем');
  toast.error('Не сохранено');
  toast.success('Скопировано');
  toast.error('Не отправлено');
  toast.info('Подсказка');
  toast.success('Готово');
  // "Проверяем" is no failure and gives way at once. "Не сохранено" holds the rest back: the
  // second failure drops "Скопировано" from the queue, and "Готово" drops "Подсказка".
  expect(seen).toEqual(['Проверяем', 'Не сохранено']);
  jest.runAllTimers();
  expect(seen.slice(2)).toEqual(['Не отправлено', 'Готово']);
  toast.info('Ещё одно');
  expect(seen.at(-1)).toBe('Ещё одно');
});

test('the time in the background does not count as read', () => {
  setAppState('background');
  toast.error('Не сохранено');
  jest.advanceTimersByTime(60_000);
  setAppState('active');
  // Shown once in the background, where no reading time starts, and again on return.
  expect(seen).toEqual(['Не сохранено', 'Не сохранено']);
  jest.runAllTimers();
  setAppState('background');
  setAppState('active');
  expect(seen).toHaveLength(2);
});

test('what is no longer true is taken back, also before it was shown', () => {
  toast.error('Не сохранено');
  toast.error('Возможно, не включено');
  toast.error('Не отправлено');
  dismissToast('Возможно, не включено');
  // Taking back the toast on screen brings up the next one without waiting for its reading time.
  dismissToast('Не сохранено');
  expect(seen).toEqual(['Не сохранено', 'Не отправлено']);
});
