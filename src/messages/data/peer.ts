import type { VkProfile } from '@/records/vk/vk';

/** The other side of a conversation. */
export type Peer = {
  id: number;
  name: string;
  photo: string | undefined;
  online: number | undefined;
  /** In Unix seconds. */
  lastSeen: number | undefined;
};

/** `person` is undefined for other communities and for group chats. */
export function toPeer(id: number, person: VkProfile | undefined): Peer {
  const name = person && `${person.first_name} ${person.last_name}`.trim();
  return {
    id,
    name: name || `ID ${id}`,
    photo: person?.photo_100,
    online: person?.online,
    lastSeen: person?.last_seen?.time,
  };
}
