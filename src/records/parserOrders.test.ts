import { readWithTextId } from './parserOrders';

test('orders that the service numbers are read like those with ids of text', () => {
  expect([{ id: 7 }, { id: 'a' }, {}].map(readWithTextId)).toEqual([
    { id: '7' },
    { id: 'a' },
    undefined,
  ]);
});
