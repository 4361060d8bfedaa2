import { useMutation, useMutationState, useQueryClient } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import { confirmUnchanged } from '@/core/api/confirmUnchanged';
import { recheckAfterDelay, runRepeatable, verifyWrite } from '@/core/api/writeOutcome';
import { useActiveGroup } from '@/core/community/activeGroup';
import { tellError } from '@/core/errors/tellError';
import { assertAccountSession, captureAccountSession } from '@/core/session/accountSession';
import { toast } from '@/core/toast';
import { withCommunity } from '@/post/group/withCommunity';
import { showConfirm } from '@/ui/showConfirm';
import { getGroupInfoKey } from '@/vk/community';
import {
  type CoverDesign,
  createDesign,
  fetchDesign,
  getDesignKey,
  isSameDesign,
} from './coverDesign';
import { type CoverForm, markWritten } from './useCoverForm';

/** "restore" brings back the cover from before the design, "restore-pristine" the very first one. */
type CoverWrite = 'update' | 'restore' | 'restore-pristine';

type Run = { write: CoverWrite; design: CoverDesign };

const texts: Record<CoverWrite, { done: string; failed: string }> = {
  update: { done: 'Обложка обновлена', failed: 'Обложка не обновлена' },
  restore: { done: 'Обложка восстановлена', failed: 'Обложка не восстановлена' },
  'restore-pristine': {
    done: 'Обложка восстановлена из оригинала',
    failed: 'Обложка не восстановлена',
  },
};

/** The service draws the cover and uploads it to VK before it replies. */
const TIMEOUT_MS = 60_000;

/** The design that the service has after the write. */
const getResult = ({ write, design }: Run) => (write === 'update' ? design : createDesign());

async function sendWrite(group_id: string, run: Run, before: CoverDesign) {
  const isDone = (stored: CoverDesign) => isSameDesign(stored, getResult(run));
  async function findResult(): Promise<true | undefined> {
    if (isDone(before)) throw new Error('The same design was there before');
    const stored = await recheckAfterDelay(() => fetchDesign(group_id), isDone);
    if (isDone(stored)) return true;
    if (isUpdate && isSameDesign(stored, before)) return undefined;
    // Somebody else has changed it too, or the service keeps the design of a restored cover.
    throw new Error('The design tells nothing about the write');
  }
  const isUpdate = run.write === 'update';
  const config = {
    params: isUpdate ? undefined : { group_id },
    timeout: TIMEOUT_MS,
    // Of these the design can't prove anything, and their replies may well be empty.
    _anyReply: !isUpdate || isDone(before),
  };
  const body = isUpdate ? { group_id, ...run.design } : undefined;
  await verifyWrite(
    api.post(`/vk/cover/${run.write}`, body, config).then(() => true),
    findResult,
  );
}

/** Puts the design of an editor on the community's cover, or brings an earlier cover back. */
export function useCoverWrites(groupId: string, groupName: string | undefined, form: CoverForm) {
  const client = useQueryClient();
  const { nameIfElsewhere } = useActiveGroup();
  const mutationKey = ['vk-cover', groupId];

  const { mutate } = useMutation({
    mutationKey,
    mutationFn: (run: Run) =>
      runRepeatable(`cover ${groupId} ${run.write}`, async () => {
        const { write, design } = run;
        const session = captureAccountSession();
        const known = [design, ...form.extra.bases];
        const before = await confirmUnchanged(
          () => fetchDesign(groupId),
          (now) => known.some((each) => isSameDesign(now, each)),
          () => askToOverwrite(groupName),
        );
        assertAccountSession(session);
        form.extra.bases = [before, getResult(run)];
        // The app may be killed before the reply.
        await form.flush();
        await sendWrite(groupId, run, before);
        assertAccountSession(session);

        // What the user has changed meanwhile is newer than what this write has saved.
        const isOutdated = write !== 'update' && form.store.getState() === design;
        if (isOutdated) form.change(getResult(run));
        markWritten(form, getResult(run));
        await showInReopenedEditor(getResult(run));
        toast.success(nameIfElsewhere(texts[write].done, groupId));
      }),
    onError: (error, { write }) => tellError(error, texts[write].failed),
    onSettled: () => void client.invalidateQueries({ queryKey: getGroupInfoKey(groupId) }),
  });

  async function showInReopenedEditor(design: CoverDesign) {
    const queryKey = getDesignKey(groupId);
    // It may still be loading the design from before the write.
    await client.cancelQueries({ queryKey });
    const isOpen = client.getQueryCache().find({ queryKey, type: 'active' });
    if (isOpen) client.setQueryData(queryKey, design);
  }

  // From the cache, so that an editor which is opened again shows a write that still runs.
  const [running] = useMutationState({
    filters: { mutationKey, status: 'pending' },
    select: ({ state }) => state.variables as Run,
  });
  return {
    running,
    run(write: CoverWrite) {
      const isFree = client.isMutating({ mutationKey }) === 0;
      if (isFree) mutate({ write, design: form.store.getState() });
    },
  };
}

const askToOverwrite = (groupName: string | undefined) =>
  showConfirm({
    title: 'Заменить новую обложку?',
    message: withCommunity('Пока вы работали, обложку обновили с другого устройства.', groupName),
    yes: 'Заменить',
    isDestructive: true,
  });
