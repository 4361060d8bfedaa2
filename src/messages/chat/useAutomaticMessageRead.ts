import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useEffectEvent, useState } from 'react';
import { AppState } from 'react-native';
import { markSeen } from '../data/conversationWrites';
import { getLoadedMessages, getNewestId, refreshHistory } from '../data/history';
import type { Inbox } from '../data/inbox';

type Options = {
  peerId: number;
  /** The id of the newest incoming message that has been visible; 0 when none has. */
  seenId: number;
  /** The chat is visible, and its messages may be marked read. */
  allowed: boolean;
  /** Called before each request, because the answer may have changed. */
  canAutoRead: () => boolean;
};

/**
 * Marks messages read at VK once the user has seen them. Never earlier: a message that is read by mistake stays
 * unanswered.
 */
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

  const read = useEffectEvent(async (isStillWanted: () => boolean) => {
    const isWanted = () =>
      isStillWanted() &&
      AppState.currentState === 'active' &&
      canAutoRead() &&
      // VK marks all newer messages as well.
      getNewestId(getLoadedMessages(client, inbox, peerId), 0) <= seenId;
    if (!isWanted()) return;
    try {
      // The cached messages may lack newer ones, after a lost connection for example.
      await refreshHistory(client, inbox, peerId);
      if (!isWanted()) return;
      await markSeen(client, inbox, { peerId, startMessageId: seenId, isStillWanted: isWanted });
    } catch {
      // Not shown, because the user hasn't asked for this. The next visible message brings a retry.
    }
  });
  useEffect(() => {
    if (!allowed || !isInForeground || seenId === 0) return;
    let isWanted = true;
    void read(() => isWanted);
    return () => {
      isWanted = false;
    };
  }, [allowed, isInForeground, seenId]);
}
