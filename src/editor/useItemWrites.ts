/*
 * Gathers the garage mutations into callbacks that an editor can take as props, turning positional
 * arguments into the objects the mutations expect. Saving is bound to the hook's `id`.
 */
import {
  type TrashedCallback,
  useDeleteGarageItem,
} from '@/garage/data/writes/useDeleteGarageItem';
import { useRetryGarage, useSendGarageNow } from '@/garage/data/writes/useGaragePublication';
import { useUpdateGarage } from '@/garage/data/writes/useUpdateGarage';
import type { GarageUpdate } from '@/records/posts/garage';

/** The writes of one post, as the props of its editor. */
export function useItemWrites(id: string, onTrashed: TrashedCallback) {
  const { mutateAsync: update } = useUpdateGarage();
  const { mutateAsync: send } = useSendGarageNow();
  const { mutateAsync: retry } = useRetryGarage();
  const { mutate: remove } = useDeleteGarageItem(onTrashed);
  return {
    remove,
    onSave: (patch: GarageUpdate, rev: number) => update({ id, patch, rev }),
    // Sending and retrying use the id passed by the caller, not the hook's, and the revision may
    // be omitted.
    onSendNow: (postId: string, rev?: number) => send({ id: postId, rev }),
    onRetry: (postId: string, rev?: number) => retry({ id: postId, rev }),
  };
}
