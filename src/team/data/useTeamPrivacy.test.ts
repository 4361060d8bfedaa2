/*
 * Drives useTeamPrivacy through departures and returns of the app, with checks that are answered
 * by hand. A fake AppState subscription carries the changes into the hook, and its state then
 * shows which answer it accepted.
 */
import { act, renderHook } from '@testing-library/react-native';
import { AppState, type AppStateStatus } from 'react-native';
import { useTeamPrivacy } from './useTeamPrivacy';

let switchTo: (state: AppStateStatus) => Promise<void>;

beforeEach(() => {
  const listeners = new Set<(state: AppStateStatus) => void>();
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_, listener) => {
    listeners.add(listener);
    return { remove: () => listeners.delete(listener) } as never;
  });
  AppState.currentState = 'active';
  switchTo = (state) =>
    act(async () => {
      AppState.currentState = state;
      for (const listener of listeners) listener(state);
    });
});

/** Its checks are answered by hand, in any order. */
async function openPage() {
  // One resolver for each check, in the order of the calls. Index 0 is the first check after a
  // return, as opening the page asks nothing.
  const answers: ((isAllowed: boolean | Promise<boolean>) => void)[] = [];
  const check = () => new Promise<boolean>((resolve) => answers.push(resolve));
  const { result } = await renderHook(() => useTeamPrivacy(check));
  const answer = (index: number, isAllowed: boolean | Promise<boolean>) =>
    act(async () => answers[index]?.(isAllowed));
  return { result, answer };
}

const shown = { hidden: false, validating: false };
const checked = { hidden: true, validating: true };
const hidden = { hidden: true, validating: false };

test('data comes back only with the newest check after the return', async () => {
  const { result, answer } = await openPage();
  expect(result.current).toMatchObject(shown);

  await switchTo('background');
  expect(result.current).toMatchObject(hidden);
  await switchTo('active');
  expect(result.current).toMatchObject(checked);
  // He leaves again, and the answer comes while he is away.
  await switchTo('background');
  await answer(0, true);
  expect(result.current).toMatchObject(hidden);

  await switchTo('active');
  await act(async () => void result.current.verify());
  // This check holds attempt 4, but `verify` has since begun attempt 5, so the approval is dropped
  // and validation goes on.
  await answer(1, true);
  expect(result.current).toMatchObject(checked);
  // A rejected check counts as not confirmed: the data stays hidden. The hook would ask again
  // after 10 seconds, but the call below comes first.
  await answer(2, Promise.reject(new Error('No connection')));
  expect(result.current).toMatchObject(hidden);

  await act(async () => void result.current.verify());
  await answer(3, true);
  expect(result.current).toMatchObject(shown);
});
