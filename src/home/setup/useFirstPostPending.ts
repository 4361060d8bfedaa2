import { useEffect, useState } from 'react';
import { isFirstPostDone, onFirstPostMarked } from '@/garage/data/writes/firstPost';
import { serviceNow } from '@/records/serviceClock';

const FIRST_POST_WINDOW_DAYS = 30;
const DAY_MS = 86_400_000;

/** Whether a new account has yet to make its first post. */
export function useFirstPostPending(
  settingsId: string | undefined,
  createdAt: string | undefined,
): boolean {
  const [isPending, setIsPending] = useState(false);
  useEffect(() => {
    setIsPending(false);
    const age = (serviceNow() - Date.parse(createdAt ?? '')) / DAY_MS;
    if (!settingsId || !(age <= FIRST_POST_WINDOW_DAYS)) return;
    let isCurrent = true;
    const check = async () => {
      const isDone = await isFirstPostDone(settingsId);
      if (isCurrent) setIsPending(!isDone);
    };
    void check();
    const stop = onFirstPostMarked(check);
    return () => {
      isCurrent = false;
      stop();
    };
  }, [settingsId, createdAt]);
  return isPending;
}
