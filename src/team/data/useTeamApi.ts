import { useQueryClient } from '@tanstack/react-query';
import { useLayoutEffect, useRef, useState } from 'react';
import { subscribeAccountSession } from '@/core/session/accountSession';
import { useAccountSession } from '@/core/session/useAccountSession';
import { createTeamClient, type TeamClientOptions } from './teamClient';
import { createTeamLifetime } from './teamLifetime';

/**
 * A screen's own client of the team API. It stays the same until the account or `renewalKey` changes, and
 * sends nothing more once the screen, the account or the access is gone.
 */
export function useTeamApi(
  onDenied?: TeamClientOptions['onDenied'],
  onUnavailable?: TeamClientOptions['onUnavailable'],
  renewalKey?: unknown,
  keepOpen = false,
) {
  const cache = useQueryClient();
  const session = useAccountSession();
  const latest = useRef({ onDenied, onUnavailable });
  useLayoutEffect(() => {
    latest.current = { onDenied, onUnavailable };
  });

  const start = () => {
    const client = createTeamClient(createTeamLifetime(), cache, {
      // Without a listener the client stays open after a refusal: nobody would replace it.
      onDenied: onDenied && ((error, url) => latest.current.onDenied?.(error, url)),
      onUnavailable: () => latest.current.onUnavailable?.(),
      keepOpen,
    });
    return { client, session, renewalKey };
  };
  const [held, setHeld] = useState(start);
  const isHeldCurrent = held.session === session && held.renewalKey === renewalKey;
  const { client } = isHeldCurrent ? held : start();
  if (!isHeldCurrent) setHeld({ client, session, renewalKey });

  useLayoutEffect(() => {
    const { close } = client.lifetime;
    const unsubscribe = subscribeAccountSession(close);
    return () => {
      unsubscribe();
      close();
    };
  }, [client]);
  return client;
}
