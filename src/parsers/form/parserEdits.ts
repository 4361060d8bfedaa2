import { isDeepEqual } from '@/core/isDeepEqual';
import { isVkParser, type Parser } from '@/records/parsers';
import { cronDescribe } from '../cron/cronDescribe';

/** What can be changed of a parser. */
export type ParserEdits = Pick<
  Parser,
  'name' | 'default_include_source' | 'post_immediately' | 'default_groups'
> & { keyword: string; cron: string };

export const editsOf = (parser: Parser): ParserEdits => ({
  name: parser.name,
  keyword: parser.keyword ?? '',
  cron: parser.cron ?? '',
  default_include_source: parser.default_include_source,
  post_immediately: parser.post_immediately,
  default_groups: parser.default_groups.filter(Boolean),
});

/** A parser publishes to one community, one that watches a listing to several. */
export function chosenGroups(
  parser: Parser,
  groups: readonly string[],
  offered: readonly string[],
): string[] {
  if (parser.is_snapshot || isVkParser(parser)) return [...groups];
  return groups.length > 0 || offered.length !== 1 ? groups.slice(0, 1) : [...offered];
}

const comparable = (edits: ParserEdits): ParserEdits => ({
  ...edits,
  name: edits.name.trim(),
  keyword: edits.keyword.trim(),
  cron: edits.cron.trim(),
  default_groups: edits.default_groups.toSorted(),
});

/** The fields that differ from what they were made from. */
export function patchOf(edits: ParserEdits, bases: readonly ParserEdits[]): Partial<ParserEdits> {
  const now = comparable(edits);
  const names = (Object.keys(now) as (keyof ParserEdits)[]).filter((name) =>
    bases.some((base) => !isDeepEqual(now[name], comparable(base)[name])),
  );
  const sent = { ...now, default_groups: edits.default_groups };
  return Object.fromEntries(names.map((name) => [name, sent[name]]));
}

export function isValid(parser: Parser, edits: ParserEdits, offered: readonly string[]): boolean {
  if (edits.name.trim() === '') return false;
  if (isVkParser(parser) && !parser.is_snapshot) return true;
  const { default_groups: groups } = edits;
  const areThere = groups.every((id) => offered.includes(id));
  return areThere && (parser.is_snapshot || groups.length === 1) && cronDescribe(edits.cron).valid;
}
