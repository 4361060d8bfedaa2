import { CommentGuardConfigSchema, type StopWordRule } from '@/records/settings/guard';
import { mergeRules, toRulesForm } from './rulesForm';

/** "казино" has no action of its own, "казино:week:Нет" bans for a week and answers "Нет". */
const word = (text: string): StopWordRule => {
  const [pattern = '', ban, reply = ''] = text.split(':');
  return { pattern, action: ban ? { reply, ban: ban as 'week', ban_on_repeat: false } : null };
};
const createForm = (words: string[]) =>
  toRulesForm(CommentGuardConfigSchema.parse({ stop_words: words.map(word) }));

test.each([
  [
    'each device has added one',
    ['спам', 'ставки'],
    ['спам'],
    ['спам', 'казино'],
    ['спам', 'ставки', 'казино'],
  ],
  ['both have added the same', ['Ёлки'], [], ['елки'], ['Ёлки']],
  ['both have added the same, one with an action', ['спам'], [], ['спам:week'], ['спам:week']],
  ['each has taken another away', ['спам'], ['спам', 'займ'], ['займ'], []],
  ['both have changed one’s action', ['спам:week'], ['спам'], ['спам:year'], ['спам:week']],
  [
    'the other one has changed its action',
    ['спам', 'займ'],
    ['спам'],
    ['спам:year'],
    ['спам:year', 'займ'],
  ],
  [
    'one has changed the ban, the other one the answer',
    ['спам:week:Нет'],
    ['спам:week'],
    ['спам:year'],
    ['спам:year:Нет'],
  ],
  ['taken away here, its action changed there', [], ['спам'], ['спам:week'], ['спам:week']],
  ['taken away there, its action changed here', ['спам:week'], ['спам'], [], ['спам:week']],
])('stop words of two devices: %s', (_what, mine, base, theirs, merged) => {
  const { stop_words } = mergeRules(createForm(mine), [createForm(base)], createForm(theirs));
  expect(stop_words).toEqual(merged.map(word));
});
