import type { GroupEntry } from '@/records/settings/settings';
import { findCommunity } from './communityIds';

/** The communities' display names; an unknown id stays as it is. */
export const groupNames = (
  ids: readonly string[],
  groups: readonly Pick<GroupEntry, 'group_id' | 'display_name'>[] | undefined,
): string[] => ids.map((id) => findCommunity(groups, id)?.display_name ?? id);

/** Tells communities of one name apart: "id 45" beside such a name, undefined beside a name that only one has. */
export const describeNamesake = (
  id: string,
  name: string,
  allNames: readonly string[],
): string | undefined =>
  allNames.filter((other) => other === name).length > 1 ? `id ${id}` : undefined;

/** Quotes a name within a sentence: «Кухня», «Приют „Добрая лапа“». */
export const quoteName = (name: string): string =>
  `«${name.replaceAll('«', '„').replaceAll('»', '“')}»`;
