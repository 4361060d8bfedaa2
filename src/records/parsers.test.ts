import { ParserCreateSchema, ParserUpdateSchema } from '@/records/parsers';
import { getIssues } from '@/testing/getIssues';

const fiveFields = ['cron: cron must have exactly 5 fields: min hour dom mon dow'];

test.each([
  ['*/30 * * * *', []],
  ['  0  9 *\t* 1 ', []],
  [null, []],
  ['', fiveFields],
  ['0 9 * *', fiveFields],
  ['0 0 9 * * 1', fiveFields],
])('the schedule %j gives %j', (cron, issues) => {
  expect(getIssues(ParserCreateSchema, { name: 'Афиша', cron })).toEqual(issues);
  expect(getIssues(ParserUpdateSchema, { cron })).toEqual(issues);
});

test('a change without a schedule leaves it alone', () => {
  expect(ParserUpdateSchema.parse({ is_active: false })).toEqual({ is_active: false });
});
