import { useQueryClient } from '@tanstack/react-query';
import { CanceledError } from 'axios';
import { isOutcomeUnknown } from '@/core/api/outcome';
import { pollUntil } from '@/core/api/pollUntil';
import { useActiveGroup } from '@/core/community/activeGroup';
import { garageConflict } from '@/core/errors/errorTexts';
import { toast } from '@/core/toast';
import type { GarageApi } from '@/garage/data/api/GarageApi';
import { reloadWalls } from '@/post/lastPost/reloadWalls';
import type { GarageItem } from '@/records/posts/garage';
import { quoteText } from '@/text/quoteText';
import { markFirstPostDoneFromCache } from './firstPost';
import {
  type GarageAction,
  garageActionId,
  garageActionRevision,
  garageMutationRevision,
} from './garageMutation';
import { isBeingPublished, setPublication } from './publications';
import { PUBLISH_CHECK_INTERVAL_MS, PUBLISH_UNKNOWN_TEXT } from './publishPost';
import { tellFailure } from './tellFailure';
import { useGarageMutation } from './useGarageMutation';
import { withStored, writeItem } from './writeItem';

/** The service may still be at it when the connection breaks. */
const LOOK_MS = 30_000;

type Options = {
  operation: 'sendNow' | 'retry';
  onSuccess?: (sent: GarageItem) => void;
};

/** Publishes an item at once. A second press meanwhile publishes nothing. */
export function useGaragePublication({ operation, onSuccess }: Options) {
  const client = useQueryClient();
  const { activeGroupId } = useActiveGroup();
  return useGarageMutation<GarageItem, GarageAction>({
    mutationFn: async (action, context) => {
      const id = garageActionId(action);
      const seen = garageMutationRevision(context, id, garageActionRevision(action));
      if (isBeingPublished(id)) throw new CanceledError('Already being published');
      setPublication(id, 'sending');
      try {
        return await writeItem<GarageItem>(client, context, {
          id,
          seen,
          // The card stays where it is and says what becomes of the post.
          change: (list) => list,
          send: async (revision) => {
            const { api, items, scope } = context;
            const isNameless = items?.some((each) => each.id === id && !each.target_group);
            if (scope.kind === 'shared' || !activeGroupId || !isNameless) {
              return api[operation](id, revision);
            }
            // The card names the active community; the service may hold another one by now.
            const named = await api.patch(id, { target_group: activeGroupId }, revision);
            return api[operation](id, named.edit_rev);
          },
          look: (revision, error) => {
            if (!garageConflict(error)) setPublication(id, 'looking');
            return findOutcome(context.api, id, revision, error);
          },
          settle: withStored,
        });
      } finally {
        setPublication(id, undefined);
      }
    },
    onSuccess(sent) {
      if (sent.status === 'sent') markFirstPostDoneFromCache(client);
      onSuccess?.(sent);
      reloadWalls(client);
    },
    onError: (error, action, { api, items }) => {
      const id = garageActionId(action);
      const post = `пост ${quoteText(items?.find((item) => item.id === id)?.post_text)}`.trim();
      // Neither "sent" nor "not sent" would be true, and the latter invites a second publication.
      if (isOutcomeUnknown(error)) toast.error(PUBLISH_UNKNOWN_TEXT.replace('пост', post));
      else return tellFailure(error, api, id, `Не отправлен ${post}`);
    },
  });
}

/** The post once the service has published it, or has failed to. */
async function findOutcome(
  api: Pick<GarageApi, 'getFresh'>,
  id: string,
  revision: number | undefined,
  error: unknown,
): Promise<GarageItem | undefined> {
  const look = async () => {
    const item = await api.getFresh(id);
    const hasFailed = item.status === 'failed' && item.edit_rev !== revision;
    return item.status === 'sent' || hasFailed ? item : undefined;
  };
  if (garageConflict(error)) return look();
  const outcome = await pollUntil(look, { everyMs: PUBLISH_CHECK_INTERVAL_MS, forMs: LOOK_MS });
  if (!outcome) throw error;
  return outcome;
}
