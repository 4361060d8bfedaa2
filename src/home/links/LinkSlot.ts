import type { GroupEntry } from '@/records/settings/settings';

export type Community = Pick<GroupEntry, 'group_id' | 'display_name'>;

/** A field for a link to a post, and how that post is to be published. */
export type LinkSlot = {
  id: string;
  text: string;
  /** The moment chosen, in UTC. */
  scheduledAt: string | null;
  /** Whether the post names its source. */
  includeSource: boolean;
  /**
   * `checking`: finds out the outcome of a request from an earlier run. `sent`: only its card is still
   * there, folding up.
   */
  state?: 'sending' | 'checking' | 'sent';
  /** The community for which the link was entered, even if another one is active by now. */
  community?: Community;
  /** Its post was opened in the composer. Once that is published, this link is done. */
  isInComposer?: boolean;
  /** Why the last attempt has failed. */
  problem?: string;
  /**
   * The last attempt whose outcome is unknown. A retry sends the same id, and the service creates only one post from
   * it.
   */
  request?: Attempt;
  /** Those before it, for another link, time or community. */
  earlier?: Attempt[];
};

/** A link that can be sent. */
export type SlotWithCommunity = LinkSlot & { community: Community };

export type Attempt = { id: string; fingerprint: string };

let lastMadeAt = 0;

export function makeSlot(includeSource: boolean, text = ''): LinkSlot {
  const tail = Math.random().toString(36).slice(2, 6).padEnd(4, '0');
  // Several slots can be made in the same millisecond.
  lastMadeAt = Math.max(Date.now(), lastMadeAt + 1);
  return { id: `slot-${lastMadeAt}-${tail}`, text, scheduledAt: null, includeSource };
}

export const isFilled = ({ text }: LinkSlot) => text.trim() !== '';

/** Still to be sent. */
export const isWaiting = (slot: LinkSlot) => isFilled(slot) && slot.state !== 'sent';
