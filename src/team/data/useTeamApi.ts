import { useQueryClient } from '@tanstack/react-query';
import { useLayoutEffect, useMemo, useRef } from 'react';
import { useAccountSession } from '@/core/session/useAccountSession';
import { createTeamClient, type TeamListeners } from './teamClient';
import { createTeamLifetime } from './teamLifetime';

/**
 * A page's own client of the team API. It sends nothing more once the account or the access is gone; what was begun
 * before the page was left goes on.
 */
export function useTeamApi(
  onDenied?: TeamListeners['onDenied'],
  onUnavailable?: TeamListeners['onUnavailable'],
) {
  const cache = useQueryClient();
  const session = useAccountSession();
  const listeners = useRef<TeamListeners>({});
  useLayoutEffect(() => {
    listeners.current = { onDenied, onUnavailable };
    // Another team may be open by the time that a page that was left learns of something.
    return () => {
      listeners.current = {};
    };
  });
  return useMemo(
    () => createTeamClient(createTeamLifetime(session), cache, () => listeners.current),
    [session, cache],
  );
}
