import { type QueryKey, useQueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';
import { create } from 'zustand';
import { isOutcomeUnknown, leaveOutcomeOpen } from '@/core/api/writeOutcome';
import { untilRefetched } from '@/core/cache/refetchOutdated';
import { getFailureText, tellError } from '@/core/errors/tellError';
import { subscribeAccountSession } from '@/core/session/accountSession';
import { dismissToast } from '@/core/toast';

/** "open": nobody knows whether the service has taken the value. "told": by now the service has sent its own. */
type Wish = { value: unknown; state: 'saving' | 'open' | 'told'; message?: string };

const useWishes = create<Record<string, Wish | undefined>>(() => ({}));
subscribeAccountSession(() => useWishes.setState({}, true));

type Stored<T> = {
  /** Names the value in the whole app, such as "parser 17". */
  id: string;
  stored: T;
  /** The query that has brought it. */
  queryKey: QueryKey;
};

/**
 * A value that one press saves, such as a switch. It shows what was pressed until the service has answered. While the
 * outcome is unknown, a further press asks for the same again, as the message advises, instead of undoing it.
 */
export function useWantedValue<T>({ id, stored, queryKey }: Stored<T>) {
  const client = useQueryClient();
  const wish = useWishes((wishes) => wishes[id]);

  useEffect(() => {
    if (wish?.state !== 'told') return;
    // It has arrived after all, so there is nothing left to try again.
    if (wish.message && Object.is(wish.value, stored)) dismissToast(wish.message);
    useWishes.setState({ [id]: undefined });
  }, [id, wish, stored]);

  return {
    value: wish && wish.state !== 'told' ? (wish.value as T) : stored,
    /** `what` has failed, as for `tellError`, which tells it here. Never throws. */
    async ask(pressed: T, save: (wanted: T) => Promise<unknown>, what?: string) {
      const earlier = useWishes.getState()[id];
      const value = earlier?.state === 'open' ? (earlier.value as T) : pressed;
      let own: Wish = { value, state: 'saving' };
      useWishes.setState({ [id]: own });
      const change = (next: Wish | undefined) => {
        // A further press has a wish of its own.
        if (useWishes.getState()[id] !== own) return;
        useWishes.setState({ [id]: next });
        if (next) own = next;
      };
      try {
        await save(value);
        change(undefined);
      } catch (error) {
        if (earlier?.state === 'open') leaveOutcomeOpen(error);
        tellError(error, what);
        if (!isOutcomeUnknown(error)) return change(undefined);
        const open = { value, message: getFailureText(error, what) };
        change({ ...open, state: 'open' });
        void untilRefetched(client, queryKey).then(() => change({ ...open, state: 'told' }));
      }
    },
  };
}
