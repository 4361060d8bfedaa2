import type { GroupEntry } from '@/records/settings/settings';
import { findCommunity } from './communityIds';

/** The communities' display names; an unknown id stays as it is. */
export const groupNames = (
  ids: readonly string[],
  groups: readonly Pick<GroupEntry, 'group_id' | 'display_name'>[] | undefined,
): string[] => ids.map((id) => findCommunity(groups, id)?.display_name ?? id);

/** Quotes a name within a sentence: «Кухня», «Приют „Добрая лапа“». */
export const quoteName = (name: string): string =>
  `«${name.replaceAll('«', '„').replaceAll('»', '“')}»`;
