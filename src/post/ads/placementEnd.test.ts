import { endsBeforeStart, placementEndProblem } from './placementEnd';

const at = (hour: number) => new Date(Date.UTC(2027, 2, 4, hour)).toISOString();

test.each<[end: string | null, scheduledAt: string | null, problem: RegExp | null]>([
  [null, at(15), null],
  [at(13), null, null],
  [at(12), null, /уже прошло/],
  [at(16), at(15), null],
  [at(15), at(15), /Пост назначен позже/],
])('at noon a placement until %s of a post for %s', (end, scheduledAt, problem) => {
  const now = Date.parse(at(12));
  const found = placementEndProblem(end, scheduledAt, now);
  if (problem) expect(found).toMatch(problem);
  else expect(found).toBeNull();
  const start = scheduledAt ? Date.parse(scheduledAt) : now;
  expect(endsBeforeStart({ is_ad: true, ord_delete_at: end }, start)).toBe(problem !== null);
});
