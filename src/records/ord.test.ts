import { readOrdReport } from './ord';

test('no report is left out for what its texts hold: it has to be submitted in time', () => {
  const item_preview = `Мёд${'!'.repeat(116)}🍯`;
  const report = { id: '1', item_preview, error_message: 'x'.repeat(2000), garage_item_id: null };
  expect(readOrdReport({ ...report, status: 'sending' })).toMatchObject({
    item_preview,
    status: 'sending',
    amount: null,
  });
});
