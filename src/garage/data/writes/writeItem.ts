import type { QueryClient } from '@tanstack/react-query';
import { isOutcomeUnknown, verifyWrite } from '@/core/api/writeOutcome';
import { changeItem } from '@/core/cache/listChanges';
import { optimisticWrite } from '@/core/cache/optimisticWrite';
import { garageConflict } from '@/core/errors/revisionConflict';
import { runSerially } from '@/platform/store/runSerially';
import type { GarageItem } from '@/records/posts/garage';
import type { GarageListData } from '../garageList';
import { assertGarageMutationCurrent, type GarageMutationContext } from './garageMutation';

type ListChange = (list: GarageListData) => GarageListData;

type ItemWrite<Reply> = {
  id: string;
  /** The revision that the user saw. */
  seenRevision: number | undefined;
  /** How the list looks until the service has answered. */
  optimisticChange: ListChange;
  send: (revision: number | undefined) => Promise<Reply>;
  /**
   * Returns what the reply would have been when a failed write has arrived all the same. Its reply can be
   * lost; or the phone's network code has sent it twice, and the second one met the revision of the first.
   */
  verify: (revision: number | undefined, error: unknown) => Promise<Reply | undefined>;
  /** The change that the reply means for the cached list. Without one, the list is fetched again. */
  applyReply?: (reply: Reply) => ListChange | undefined;
};

/**
 * Every change, publication and deletion of a garage post goes through here. The writes of one post are
 * queued; each names the revision that the user saw, or the one that his own earlier writes have led to.
 */
export function writeItem<Reply>(
  client: QueryClient,
  context: GarageMutationContext,
  { id, seenRevision, optimisticChange, send, verify, applyReply }: ItemWrite<Reply>,
): Promise<Reply> {
  const write = async () => {
    assertGarageMutationCurrent(context);
    const revision = findLatestOwnRevision(id, seenRevision);
    let isOwn = true;
    const reply = await verifyWrite(
      send(revision),
      async (error) => {
        const found = await verify(revision, error);
        // If the revision rose by more than one, somebody else has edited the post too. The next write must
        // then run into the conflict.
        isOwn = getRevision(found) === (revision ?? 0) + 1;
        return found;
      },
      { isUncertain: (error) => isOutcomeUnknown(error) || garageConflict(error) },
    );
    const next = getRevision(reply);
    // An edit queued behind a publication was meant for an unpublished post: let it run into the conflict.
    const isSent = (reply as Partial<GarageItem> | undefined)?.status === 'sent';
    if (isOwn && !isSent && next > (revision ?? next))
      successors.set(toRevisionKey(id, revision), next);
    return reply;
  };
  return optimisticWrite(
    client,
    context.key,
    optimisticChange,
    () => runSerially(toQueueKey(id), write),
    applyReply,
  );
}

const toQueueKey = (id: string) => `garage-item:${id}`;

/** Puts the post from a reply into the cached list, unless that holds a newer revision. */
export const storeInList = (stored: GarageItem): ListChange =>
  changeItem<GarageItem>(stored.id, (item) =>
    item.edit_rev > stored.edit_rev ? item : { ...item, ...stored },
  );

const getRevision = (reply: unknown) => (reply as Partial<GarageItem> | undefined)?.edit_rev ?? 0;

/** Which revision the user's own write has turned each one into. */
const successors = new Map<string, number>();
const toRevisionKey = (id: string, revision: number | undefined) => `${id}:${revision}`;

/** The revision that the user saw, or the one that his own writes have made of it since. */
function findLatestOwnRevision(id: string, seenRevision: number | undefined): number | undefined {
  let revision = seenRevision;
  for (let next = seenRevision; next !== undefined; next = successors.get(toRevisionKey(id, next)))
    revision = next;
  return revision;
}

/** The same once the writes of the post that are under way have ended. */
export const awaitOwnRevision = (id: string, seenRevision: number | undefined) =>
  runSerially(toQueueKey(id), async () => findLatestOwnRevision(id, seenRevision));
