import type { GroupEntry } from '@/records/settings/settings';

type Named = Pick<GroupEntry, 'group_id' | 'display_name'>;

/** What this tab calls a community. One without a name arrives with its id as one, which alone says little. */
export const homeName = ({ group_id, display_name }: Named): string =>
  display_name === group_id ? `Сообщество ${group_id}` : display_name;
