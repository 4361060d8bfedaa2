import type { GroupEntry } from '@/records/settings/settings';

type Named = Pick<GroupEntry, 'group_id' | 'display_name'>;

export const communityName = ({ group_id, display_name }: Named): string =>
  display_name?.trim() || `Сообщество ${group_id}`;
