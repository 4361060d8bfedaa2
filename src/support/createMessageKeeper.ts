import { useAuth } from '@/core/session/useAuth';
import { createWorkKeeper } from '@/post/unsaved/createWorkKeeper';
import { ownWorkPlace } from '@/post/unsaved/ownWorkPlace';
import { readWork, type UnsavedWork } from '@/post/unsaved/unsavedWork';

type Message = UnsavedWork & { message: string };

/** Keeps the words of a message to support on the device until they are sent or given up. */
export function createMessageKeeper() {
  const place = ownWorkPlace('support');
  // What is written at the sign-in is nobody's, and would never be found again.
  const isOwned = useAuth.getState().isAuthenticated;
  let message = '';
  const keeper = createWorkKeeper(place, (): Message | undefined =>
    message && isOwned ? { id: 'message', media: { uploads: [] }, message } : undefined,
  );
  return {
    keep(text: string) {
      message = text;
      keeper.touch();
    },
    /** What an earlier run of the app or an ended sign-in has left. */
    async restore(): Promise<string> {
      const [kept] = (await readWork(place)) as Message[];
      if (kept) keeper.restored(kept);
      return kept?.message ?? '';
    },
  };
}
