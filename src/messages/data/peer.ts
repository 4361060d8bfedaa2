import type { VkPerson } from '@/records/vk/vk';

/** Whom the community talks to. */
export type Peer = {
  id: number;
  name: string;
  photo: string | undefined;
  online: number | undefined;
  /** In Unix seconds. */
  lastSeen: number | undefined;
};

/** Other communities and group chats have no person. */
export function toPeer(id: number, person: VkPerson | undefined): Peer {
  const name = person && `${person.first_name} ${person.last_name}`.trim();
  return {
    id,
    name: name || `ID ${id}`,
    photo: person?.photo_100,
    online: person?.online,
    lastSeen: person?.last_seen?.time,
  };
}
