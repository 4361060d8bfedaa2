import { withCommunity } from '@/post/group/withCommunity';
import type { Parser } from '@/records/parsers';
import type { Settings } from '@/records/settings/settings';
import { showConfirm } from '@/ui/showConfirm';

type Communities = Pick<Settings, 'groups' | 'active_group_id'>;

/** Where what a run finds would go. */
function targetsOf(parser: Parser, { groups, active_group_id }: Communities): string {
  const { default_groups, is_snapshot } = parser;
  // Others than one that watches a listing publish to the first of theirs only.
  const own = is_snapshot ? default_groups : default_groups.slice(0, 1);
  const chosen = own.length ? own : [active_group_id];
  const names = groups
    .filter(({ group_id }) => chosen.includes(group_id))
    .map(({ display_name }) => display_name);
  return names.join(', ') || 'активная группа';
}

/** What a run of the parser, as it is now, will do with what it finds. */
export function runText(parser: Parser, communities: Communities): string {
  const { is_snapshot, post_immediately } = parser;
  const targets = targetsOf(parser, communities);
  if (!post_immediately) {
    const text = is_snapshot
      ? 'Если афиша изменилась, она ляжет в Гараж, в «Без таймера»'
      : 'Найденное ляжет в Гараж';
    // The garage shows one community at a time, which may be another one.
    return withCommunity(text, communities.groups.length > 1 && targets);
  }
  return is_snapshot
    ? `Если афиша изменилась, она сразу опубликуется в: ${targets}`
    : `Найденное сразу опубликуется в: ${targets}`;
}

export const askToRun = (text: string) =>
  showConfirm({ title: 'Запуск парсера', message: text, yes: 'Запустить' });
