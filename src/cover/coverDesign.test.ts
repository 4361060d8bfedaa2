/*
 * Checks that a stored design is matched to the one that was sent, and that moving an entry never
 * takes it out of its list.
 */
import { createBlock } from './coverBlock';
import { createPlacement, isSameDesign, moveEntry } from './coverDesign';

/**
 * Builds new objects on each call, so a match can't rest on identity.
 */
const design = (text: string, more = {}) => ({
  blocks: [{ ...createBlock(0), text, ...more }],
  stickers: [createPlacement('sun')],
});

test.each([
  ['the design itself', design('Каток'), true],
  ['with a field that the service adds', design('Каток', { id: 'b1' }), true],
  ['with another text', design('Пирог'), false],
  ['with a sticker less', { ...design('Каток'), stickers: [] }, false],
])('a stored design is recognised as the one that was sent: %s', (_, stored, isSame) => {
  expect(isSameDesign(stored, design('Каток'))).toBe(isSame);
});

test.each([
  [0, 1, 'bac'],
  [2, -1, 'acb'],
  [0, -1, 'abc'],
  [2, 1, 'abc'],
])('the entry at %i moves by %i', (index, step, result) => {
  expect(moveEntry([...'abc'], index, step).join('')).toBe(result);
});
