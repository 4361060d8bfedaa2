import type { GroupEntry } from '@/records/settings/settings';

export type Community = Pick<GroupEntry, 'group_id' | 'display_name'>;

/** One field for a link to a post, and how that post is to go out. */
export type LinkSlot = {
  id: string;
  text: string;
  /** The moment chosen, in UTC. */
  scheduledAt: string | null;
  /** Whether the post names where it was taken from. */
  includeSource: boolean;
  /** `checking`: an earlier run of the app has sent it. `sent`: only its card is still there, folding up. */
  state?: 'sending' | 'checking' | 'sent';
  /** Where the post is on its way to, whichever community the app turns to meanwhile. */
  target?: Community;
  /** Its post was opened in the composer, so that what is saved there was made of this link. */
  isInComposer?: boolean;
  /** Why the last try has failed. */
  problem?: string;
  /** The last try, until its outcome is known: the service makes one post of it, however often it is sent. */
  request?: Try;
  /** Tries for another time or community that nobody has heard of again. */
  earlier?: Try[];
};

type Try = { id: string; of: string };

let lastMadeAt = 0;

export function makeSlot(includeSource: boolean, text = ''): LinkSlot {
  const tail = Math.random().toString(36).slice(2, 6).padEnd(4, '0');
  // Many can be made at the same moment.
  lastMadeAt = Math.max(Date.now(), lastMadeAt + 1);
  return { id: `slot-${lastMadeAt}-${tail}`, text, scheduledAt: null, includeSource };
}

export const isFilled = ({ text }: LinkSlot) => text.trim() !== '';

/** Still to be sent. */
export const isWaiting = (slot: LinkSlot) => isFilled(slot) && slot.state !== 'sent';
