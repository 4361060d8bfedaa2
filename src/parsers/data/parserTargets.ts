import { isDisconnected } from '@/core/community/communityIds';
import type { Parser } from '@/records/parsers';
import type { GroupEntry } from '@/records/settings/settings';

export const LOST_TARGETS_TEXT = 'Сообщество парсера больше не подключено';

/** Only a parser of an event listing publishes to all its communities, any other just to the first. */
export const getOwnTargets = ({ default_groups, is_snapshot }: Parser) =>
  is_snapshot ? default_groups : default_groups.slice(0, 1);

/** True if the parser's communities are no longer connected: nobody would see its posts. */
export function hasLostTargets(parser: Parser, groups: readonly GroupEntry[]): boolean {
  const own = getOwnTargets(parser);
  const isLost = own.every((id) => isDisconnected(groups, id));
  // Before the settings are loaded there is no community at all.
  return groups.length > 0 && own.length > 0 && isLost;
}
