import { useQueryClient } from '@tanstack/react-query';
import { CanceledError } from 'axios';
import { pollUntil } from '@/core/api/pollUntil';
import { isOutcomeUnknown } from '@/core/api/writeOutcome';
import { useActiveGroup } from '@/core/community/activeGroup';
import { humanizePublishError, MAYBE_PUBLISHED_TEXT } from '@/core/errors/errorTexts';
import { garageConflict } from '@/core/errors/revisionConflict';
import { toast } from '@/core/toast';
import type { GarageApi } from '@/garage/data/api/GarageApi';
import { showAlert } from '@/platform/dialogs/alert';
import { ENDS_BEFORE_START_TEXT, endsBeforeStart } from '@/post/ads/placementEnd';
import { refetchWalls } from '@/post/lastPost/refetchWalls';
import type { GarageItem } from '@/records/posts/garage';
import { serviceNow } from '@/records/serviceClock';
import { quoteText } from '@/text/quoteText';
import { nameGroup } from '../scope/getPostGroupId';
import { markFirstPostDoneFromCache } from './firstPost';
import { type GarageMutationContext, garageMutationRevision } from './garageMutation';
import { isDue } from './garagePatch';
import { isBeingPublished, setPublication } from './publications';
import { PUBLISH_CHECK_INTERVAL_MS, PUBLISH_UNKNOWN_TEXT } from './publishPost';
import { tellWriteError } from './tellWriteError';
import { useGarageMutation } from './useGarageMutation';
import { storeInList, writeItem } from './writeItem';

/** After a lost reply the service may still be publishing: how long to check. */
const CHECK_WINDOW_MS = 30_000;

/** `item`: the post itself, when it comes from elsewhere than the garage's list. */
type GaragePublication = { id: string; rev?: number; item?: GarageItem };

const findItem = ({ id, item }: GaragePublication, { items }: GarageMutationContext) =>
  item ?? items?.find((each) => each.id === id);

type Options = {
  operation: 'sendNow' | 'retry';
  onSuccess?: (sent: GarageItem) => void;
};

/** Publishes an item at once. A second press meanwhile publishes nothing. */
function useGaragePublication({ operation, onSuccess }: Options) {
  const client = useQueryClient();
  const communities = useActiveGroup();
  return useGarageMutation<GarageItem, GaragePublication>({
    mutationFn: async (publication, context) => {
      const { id, rev } = publication;
      const seenRevision = garageMutationRevision(context, id, rev);
      if (isBeingPublished(id)) throw new CanceledError('Already being published');
      const item = findItem(publication, context);
      if (item && endsBeforeStart(item, serviceNow())) throw new Error(ENDS_BEFORE_START_TEXT);
      setPublication(id, 'sending');
      try {
        return await writeItem<GarageItem>(client, context, {
          id,
          seenRevision,
          // The card stays in its place and shows the progress.
          optimisticChange: (list) => list,
          send: async (revision) => {
            const { api, scope } = context;
            const change = scope.kind === 'personal' && item ? nameGroup(item, communities) : {};
            if (!change.target_group) return api[operation](id, revision);
            const named = await api.patch(id, change, revision);
            return api[operation](id, named.edit_rev);
          },
          verify: (revision, error) => {
            if (!garageConflict(error)) setPublication(id, 'checking');
            return findOutcome(context.api, id, revision, error, item?.status === 'failed');
          },
          applyReply: storeInList,
        });
      } finally {
        setPublication(id, undefined);
      }
    },
    onSuccess(sent) {
      if (sent.status === 'sent') markFirstPostDoneFromCache(client);
      onSuccess?.(sent);
      refetchWalls(client);
    },
    onError: (error, publication, context) => {
      const post = `пост ${quoteText(findItem(publication, context)?.post_text)}`.trim();
      // Neither "sent" nor "not sent" would be true, and the latter invites a second publication.
      if (!isOutcomeUnknown(error))
        return tellWriteError(error, context.api, publication.id, `Не отправлен ${post}`);
      toast.error(PUBLISH_UNKNOWN_TEXT.replace('пост', post));
      refetchWalls(client);
    },
  });
}

/** Publishes a post at once. */
export const useSendGarageNow = () =>
  useGaragePublication({ operation: 'sendNow', onSuccess: tellOutcome });

/** Publishes a failed post again. */
export const useRetryGarage = () => useGaragePublication({ operation: 'retry' });

function tellOutcome({ status, post_text, fail_reason, sent_to, publish_warning }: GarageItem) {
  if (status === 'failed') {
    const reason = humanizePublishError(fail_reason);
    const claim = reason === MAYBE_PUBLISHED_TEXT ? 'Возможно, не отправлен' : 'Не отправлен';
    const post = `${claim} пост ${quoteText(post_text)}`.trim();
    toast.error(reason ? `${post}. ${reason}` : post);
    return;
  }
  if (sent_to?.length) toast.success(`Пост размещён в: ${sent_to.join(', ')}`);
  if (publish_warning) showAlert('Пост вышел, но есть замечание', publish_warning);
}

/** The post once the service has published it or failed to. `hadFailed`: an earlier publication already had. */
async function findOutcome(
  api: Pick<GarageApi, 'getFresh'>,
  id: string,
  revision: number | undefined,
  error: unknown,
  hadFailed: boolean,
): Promise<GarageItem | undefined> {
  let isGoingOut = false;
  const checkOutcome = async () => {
    const item = await api.getFresh(id);
    isGoingOut = isDue(item);
    // After a conflict, the new revision of a post that had failed before is somebody else's edit.
    const isEdit = hadFailed && garageConflict(error);
    const hasFailed = item.status === 'failed' && item.edit_rev !== revision && !isEdit;
    return item.status === 'sent' || hasFailed ? item : undefined;
  };
  if (garageConflict(error)) {
    const changed = await checkOutcome();
    if (changed || !isGoingOut) return changed;
  }
  const outcome = await pollUntil(checkOutcome, {
    everyMs: PUBLISH_CHECK_INTERVAL_MS,
    forMs: CHECK_WINDOW_MS,
  });
  if (!outcome) throw error;
  return outcome;
}
