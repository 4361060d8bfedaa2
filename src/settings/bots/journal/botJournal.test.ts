import { readBotJournal } from './botJournal';

test('one conversation of a new kind or without a person hides none of the others', () => {
  const dialog = { peer_id: 1, outcome: { kind: 'lead', label: 'Заявка' } };
  const dialogs = [dialog, { ...dialog, outcome: { kind: 'paid', label: 'Оплачено' } }, {}];
  expect(readBotJournal({ enabled: true, dialogs })?.dialogs).toMatchObject([
    { outcome: { kind: 'lead' }, steps: [] },
    { outcome: { kind: 'other', label: 'Оплачено' } },
  ]);
});
