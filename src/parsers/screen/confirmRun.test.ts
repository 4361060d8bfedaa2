/*
 * Checks which communities the question before a run names, and when a parser counts as having
 * lost its targets. The parsers go through readParser with just the fields that matter to each
 * case.
 */
import { readParser } from '../data/parserRecords';
import { hasLostTargets } from '../data/parserTargets';
import { describeRun } from './confirmRun';

test('the question names the community that the posts will go to', () => {
  const groups = ['1', '2'].map((id) => ({ group_id: id, display_name: `Группа ${id}` }));
  const text = (parser: object) =>
    describeRun(readParser({ id: 'a', post_immediately: true, ...parser }) as never, {
      groups: groups as never,
      active_group_id: '2',
    });
  // Without is_snapshot the first of default_groups is the only target. With it both are, named in
  // the order of groups, so ['2', '1'] gives "Группа 1, Группа 2".
  expect(text({ default_groups: ['2', '1'] })).toMatch('в: Группа 2');
  expect(text({ default_groups: ['2', '1'], is_snapshot: true })).toMatch('в: Группа 1, Группа 2');
  // A parser without targets of its own falls back to active_group_id, here '2'.
  expect(text({ default_groups: [] })).toMatch('в: Группа 2');
  expect(text({ default_groups: ['1'], post_immediately: false })).toMatch('Сообщество: Группа 1');
});

test('a parser whose community was disconnected has none to publish to, not the active one', () => {
  const parser = (fields: object) => readParser({ id: 'a', ...fields }) as never;
  const groups = [{ group_id: '1', display_name: 'Группа 1' }] as never;
  // The single target is '2', which isn't among the groups. The listing below also publishes to
  // '1', which is still there, so it has somewhere to go.
  expect(hasLostTargets(parser({ default_groups: ['2', '1'] }), groups)).toBe(true);
  const listing = parser({ default_groups: ['2', '1'], is_snapshot: true });
  expect(hasLostTargets(listing, groups)).toBe(false);
  expect(hasLostTargets(parser({ default_groups: [] }), groups)).toBe(false);
});
