import { isSameCommunity } from '@/core/community/communityIds';
import { isDeepEqual } from '@/core/isDeepEqual';
import { isKnownParser, isVkParser, type Parser } from '@/records/parsers';
import { type Merge, mergeChanges, mergeChosen } from '@/ui/form/mergeChanges';
import { cronDescribe } from '../cron/cronDescribe';

/** The editable fields of a parser. */
export type ParserEdits = Pick<
  Parser,
  'name' | 'default_include_source' | 'post_immediately' | 'default_groups'
> & { keyword: string; cron: string };

export const toParserEdits = (parser: Parser): ParserEdits => ({
  name: parser.name,
  keyword: parser.keyword ?? '',
  cron: parser.cron ?? '',
  default_include_source: parser.default_include_source,
  post_immediately: parser.post_immediately,
  default_groups: parser.default_groups.filter(Boolean),
});

/** The communities that a parser publishes to: just one, unless it watches an event listing. */
export function resolveChosenGroups(
  parser: Parser,
  groups: readonly string[],
  availableIds: readonly string[],
): string[] {
  if (parser.is_snapshot || isVkParser(parser) || !isKnownParser(parser)) return [...groups];
  return groups.length > 0 || availableIds.length !== 1 ? groups.slice(0, 1) : [...availableIds];
}

const normalize = (edits: ParserEdits): ParserEdits => ({
  ...edits,
  name: edits.name.trim(),
  keyword: edits.keyword.trim(),
  cron: edits.cron.trim(),
  default_groups: [...edits.default_groups].sort(),
});

/**
 * Lays the user's changes over a newer version. Only an event listing has several communities; without any it publishes
 * to the active one.
 */
export const mergeParserEdits =
  ({ is_snapshot }: Parser): Merge<ParserEdits> =>
  (mine, bases, theirs) =>
    is_snapshot
      ? mergeChosen(mine, bases, theirs, 'default_groups')
      : mergeChanges(mine, bases, theirs);

/** Only the changed fields, so that a save keeps what other devices have changed. */
export function buildPatch(
  edits: ParserEdits,
  bases: readonly ParserEdits[],
): Partial<ParserEdits> {
  const now = normalize(edits);
  const names = (Object.keys(now) as (keyof ParserEdits)[]).filter((name) =>
    bases.some((base) => !isDeepEqual(now[name], normalize(base)[name])),
  );
  const sent = { ...now, default_groups: edits.default_groups };
  return Object.fromEntries(names.map((name) => [name, sent[name]]));
}

export function isValid(
  parser: Parser,
  edits: ParserEdits,
  availableIds: readonly string[],
): boolean {
  if (edits.name.trim() === '') return false;
  if (!isKnownParser(parser)) return true;
  const { default_groups: groups } = edits;
  const areThere = groups.every((id) =>
    availableIds.some((available) => isSameCommunity(available, id)),
  );
  if (isVkParser(parser)) return areThere || !parser.is_snapshot;
  return areThere && (parser.is_snapshot || groups.length === 1) && cronDescribe(edits.cron).valid;
}
