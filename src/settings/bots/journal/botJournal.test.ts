/*
 * Checks which replies readBotJournal refuses as a whole and which it mends one conversation at a
 * time.
 */
import { readBotJournal } from './botJournal';

test('a reply without its conversations, or with more than there can be, is no journal', () => {
  // With 51 entries the reply is one over the limit, and slice(1) leaves exactly the 50 that still
  // pass.
  const dialogs = Array(51).fill({ peer_id: 1 });
  expect(readBotJournal({ enabled: true, dialogs: dialogs.slice(1) })?.dialogs).toHaveLength(50);
  expect(readBotJournal({ enabled: true, dialogs })).toBeUndefined();
  expect(readBotJournal({ enabled: true })).toBeUndefined();
});

test('one conversation of a new kind or without a person hides none of the others', () => {
  const dialog = { peer_id: 1, outcome: { kind: 'lead', label: 'Заявка' } };
  // The second entry keeps its label under the kind 'other', and the third has no peer_id and is
  // dropped, so two of three remain.
  const dialogs = [dialog, { ...dialog, outcome: { kind: 'paid', label: 'Оплачено' } }, {}];
  expect(readBotJournal({ enabled: true, dialogs })?.dialogs).toMatchObject([
    { outcome: { kind: 'lead' }, steps: [] },
    { outcome: { kind: 'other', label: 'Оплачено' } },
  ]);
});
