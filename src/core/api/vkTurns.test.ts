import { changeAccountSession, newAccountSessionId } from '../session/accountSession';
import { waitForVkTurn } from './vkTurns';

beforeEach(() => {
  jest.useFakeTimers();
  changeAccountSession(newAccountSessionId());
});

/** Asks for turns, and notes who has got one. */
function queue() {
  const begun: string[] = [];
  const ask = (names: string, signal?: AbortSignal) => {
    for (const name of names) void waitForVkTurn(signal).then(() => begun.push(name));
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

test('a cancelled call leaves its place to the next', async () => {
  const { ask, after } = queue();
  const upload = new AbortController();
  ask('abc');
  ask('xyz', upload.signal);
  ask('def');
  upload.abort();
  expect([await after(0), await after(1200)]).toEqual(['abc', 'xyzdef']);
});

test('the next account doesn’t wait for the calls of the last one', async () => {
  const { ask, after } = queue();
  ask('abcdef');
  await after(0);
  changeAccountSession(newAccountSessionId());
  ask('ghi');
  expect(await after(0)).toBe('ghi');
});
