import { charCount, limitChars } from './limitChars';

test('texts are counted as services count them, and an emoji is never cut into another', () => {
  const family = '👨‍👩‍👧‍👦';
  expect(charCount(`Я${family}`)).toBe(8);
  expect(limitChars(`Мы ${family}`, 9)).toBe('Мы ');
  expect(limitChars('😀'.repeat(30), 24)).toBe('😀'.repeat(24));
});

test('what is typed or pasted into a full text pushes nothing out at its end', () => {
  expect(limitChars('12 345', 5, '12345')).toBe('12345');
  expect(limitChars('Скажите, что вчера случилось?', 22, 'Скажите, случилось?')).toBe(
    'Скажите, чт случилось?',
  );
});
