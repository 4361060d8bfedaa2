import { findTooLongOrdText, ordTextProblem, trimOrdTexts } from './ordDraftFields';

test.each([
  ['', true],
  ['1.5.2', true],
  [' 100.200.300 ', true],
  ['  ', false],
  ['1.5', false],
  ['1.5.2.1', false],
  ['1,5,2', false],
  ['1000.5.2', false],
])('the code %j is valid: %s', (code, isValid) =>
  expect(ordTextProblem('ord_kktu_code', code) === null).toBe(isValid),
);

test('a text that its record can’t hold is told of at its field', () => {
  expect(ordTextProblem('ord_advertiser_inn', ` ${'1'.repeat(20)} `)).toBeNull();
  expect(ordTextProblem('ord_advertiser_inn', '1'.repeat(21))).toBe('Не длиннее 20 знаков');
});

test('self-promotion hides a field that is too long, so it is left out instead of refusing the post', () => {
  const typed = { ord_advertiser_inn: '1'.repeat(21), ord_advertiser_name: ' ИП Громов ' };
  expect(findTooLongOrdText(typed)).toMatch(/^ИНН рекламодателя/);
  const own = { ...typed, ord_self_promotion: true };
  expect(findTooLongOrdText(own)).toBeNull();
  expect(trimOrdTexts(own)).toEqual({ ord_self_promotion: true, ord_advertiser_name: 'ИП Громов' });
});
