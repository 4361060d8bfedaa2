/*
 * Checks how the chosen communities merge when two devices have changed them since a common base.
 * Each row lists this device's choice, the base, the other device's choice and the expected
 * result.
 */
import { mergeTelegram, toTelegramFields } from './telegramFields';

/**
 * The other fields keep the defaults for missing settings, so only the groups can differ.
 */
const withGroups = (groups: string[]) => ({ ...toTelegramFields(undefined), groups });

// An empty list stands for all communities.
test.each([
  ['each device has added one', ['1', '2'], ['1'], ['1', '3'], ['1', '2', '3']],
  ['each has taken another away', ['1'], ['1', '2'], ['2'], ['1']],
  ['each has chosen one instead of all', ['1'], [], ['2'], ['1', '2']],
  ['one is added to all', ['1', '2'], ['1'], [], ['1', '2']],
  ['all are chosen instead of one', [], ['1'], ['1', '2'], []],
])('the communities whose posts go to Telegram: %s', (_what, mine, base, theirs, merged) => {
  const result = mergeTelegram(withGroups(mine), [withGroups(base)], withGroups(theirs));
  expect(result.groups).toEqual(merged);
});
