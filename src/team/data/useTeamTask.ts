import { isCancel } from 'axios';
import { useRef, useState } from 'react';
import { toast } from '@/core/toast';
import { useMounted } from '@/ui/useMounted';
import type { TeamClient } from './teamClient';
import { teamError } from './teamErrors';

export type TeamTask = ReturnType<typeof useTeamTask>;

/** Runs one action of a team screen at a time and keeps the text of its failure. */
export function useTeamTask(client: TeamClient) {
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const isRunning = useRef(false);
  const isMounted = useMounted();

  async function run(task: () => Promise<unknown>): Promise<void> {
    if (isRunning.current) return;
    isRunning.current = true;
    setBusy(true);
    setError(null);
    const { lifetime } = client;
    try {
      lifetime.assert();
      await task();
      lifetime.assert();
    } catch (failure) {
      if (!isCancel(failure) && isOpen(client)) {
        if (isMounted.current) setError(teamError(failure));
        // The user has gone on to another page of the team.
        else toast.error(teamError(failure));
      }
    }
    isRunning.current = false;
    if (isMounted.current) setBusy(false);
  }

  return { busy, error, setError, run };
}

function isOpen({ lifetime }: TeamClient): boolean {
  try {
    lifetime.assert();
    return true;
  } catch {
    return false;
  }
}
