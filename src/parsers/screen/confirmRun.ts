import { isSameCommunity } from '@/core/community/communityIds';
import { withCommunity } from '@/post/group/withCommunity';
import type { Parser } from '@/records/parsers';
import { communityName } from '@/records/settings/communityName';
import type { GroupEntry, Settings } from '@/records/settings/settings';
import { showConfirm } from '@/ui/showConfirm';
import { getOwnTargets, LOST_TARGETS_TEXT } from '../data/parserTargets';

type Communities = Pick<Settings, 'groups' | 'active_group_id'>;

/** Names the communities that a run would publish to. */
function nameTargets(parser: Parser, { groups, active_group_id }: Communities): string {
  const own = getOwnTargets(parser);
  const chosen = own.length ? own : [active_group_id];
  const isChosen = (group: GroupEntry) => chosen.some((id) => isSameCommunity(id, group.group_id));
  const names = groups.filter(isChosen).map(communityName);
  return names.join(', ') || 'активная группа';
}

/** Says what a run of the parser would do with the posts that it finds. */
export function describeRun(parser: Parser, communities: Communities): string {
  const { is_snapshot, post_immediately } = parser;
  const targets = nameTargets(parser, communities);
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

/** True if the user wants to choose another community. */
export const offerOtherTarget = () =>
  showConfirm({
    title: LOST_TARGETS_TEXT,
    message: 'Найденные посты никто не увидит. Выберите для парсера другое сообщество.',
    yes: 'Выбрать',
  });

export const confirmRun = (text: string) =>
  showConfirm({ title: 'Запуск парсера', message: text, yes: 'Запустить' });
