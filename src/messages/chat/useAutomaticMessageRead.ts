import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useEffectEvent, useState } from 'react';
import { AppState } from 'react-native';
import { markRead } from '../data/conversationWrites';
import type { Inbox } from '../data/inbox';

type Options = {
  peerId: number;
  /** The newest incoming message that has been in view; 0 when none has. */
  seenId: number;
  /** The chat itself is in front and may be read. */
  allowed: boolean;
  /** Asked anew before every try. */
  canAutoRead: () => boolean;
};

/** Marks a chat read at VK while its messages are looked at: what is marked by mistake, nobody answers. */
export function useAutomaticMessageRead(
  inbox: Inbox,
  { peerId, seenId, allowed, canAutoRead }: Options,
) {
  const client = useQueryClient();
  const [isInForeground, setIsInForeground] = useState(AppState.currentState === 'active');
  useEffect(() => {
    const listener = AppState.addEventListener('change', (state) =>
      setIsInForeground(state === 'active'),
    );
    return () => listener.remove();
  }, []);

  const read = useEffectEvent((isStillWanted: () => boolean) => {
    const isWanted = () => isStillWanted() && AppState.currentState === 'active' && canAutoRead();
    if (!isWanted()) return;
    const reading = { peerId, startMessageId: seenId, isStillWanted: isWanted };
    // Nobody has asked for it; the next message that is seen tries again.
    markRead(client, inbox, reading).catch(() => {});
  });
  useEffect(() => {
    if (!allowed || !isInForeground || seenId === 0) return;
    let isWanted = true;
    read(() => isWanted);
    return () => {
      isWanted = false;
    };
  }, [allowed, isInForeground, seenId]);
}
