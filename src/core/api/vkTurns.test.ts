import { changeAccountSession, newAccountSessionId } from '../session/accountSession';
import { waitForVkTurn } from './vkTurns';

beforeEach(() => {
  jest.useFakeTimers();
  changeAccountSession(newAccountSessionId());
});
afterEach(() => jest.restoreAllMocks());

/** Asks for turns, and notes who has got one. */
function queue() {
  const begun: string[] = [];
  const ask = (names: string) => {
    for (const name of names) void waitForVkTurn().then(() => begun.push(name));
  };
  const after = async (milliseconds: number) => {
    await jest.advanceTimersByTimeAsync(milliseconds);
    return begun.splice(0).join('');
  };
  return { ask, after };
}

test('three calls begin at once, and the others in their order, three a second', async () => {
  const { ask, after } = queue();
  ask('abcdefg');
  expect([await after(0), await after(1000), await after(200), await after(1100)]).toEqual([
    'abc',
    '',
    'def',
    'g',
  ]);
});

test('photos are uploaded in the background too, where no timer ends', async () => {
  const { ask, after } = queue();
  ask('abc');
  await after(0);
  const later = performance.now() + 1200;
  jest.spyOn(performance, 'now').mockReturnValue(later);
  ask('d');
  expect(await after(0)).toBe('d');
});

test('the next account doesn’t wait for the calls of the last one', async () => {
  const { ask, after } = queue();
  ask('abcdef');
  await after(0);
  changeAccountSession(newAccountSessionId());
  ask('ghi');
  expect(await after(0)).toBe('ghi');
});
