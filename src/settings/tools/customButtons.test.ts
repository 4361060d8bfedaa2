import { findButton } from './customButtons';

test('of two equal buttons the opened one is found, also after another device has added one', () => {
  const create = () => ({ label: 'Эмодзи', prompt: 'Добавь эмодзи', enabled: true });
  const buttons = [create(), create()];
  expect(findButton(buttons, buttons[1])).toBe(1);
  expect(findButton([{ ...create(), label: 'Ещё' }, create()], buttons[1])).toBe(1);
});
