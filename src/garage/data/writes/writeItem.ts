import type { QueryClient } from '@tanstack/react-query';
import { isOutcomeUnknown, verifyWrite } from '@/core/api/outcome';
import { changeItem } from '@/core/cache/listChanges';
import { optimisticWrite } from '@/core/cache/optimisticWrite';
import { garageConflict } from '@/core/errors/errorTexts';
import { runSerially } from '@/platform/store/runSerially';
import type { GarageItem } from '@/records/posts/garage';
import type { GarageListData } from '../garageList';
import { assertGarageMutationCurrent, type GarageMutationContext } from './garageMutation';

type ListChange = (list: GarageListData) => GarageListData;

type ItemWrite<Reply> = {
  id: string;
  /** The revision that the user saw. */
  seen: number | undefined;
  /** The list as it looks until the service has answered. */
  change: ListChange;
  send: (revision: number | undefined) => Promise<Reply>;
  /**
   * Finds out what became of a write that failed and may have arrived all the same: its reply can have got
   * lost, and one that the phone sent twice meets the revision that it has raised itself.
   */
  look: (revision: number | undefined, error: unknown) => Promise<Reply | undefined>;
  /** What the reply makes of the list, if it tells all. */
  settle?: (reply: Reply) => ListChange | undefined;
};

/**
 * The one way in which a post of a garage is changed, sent or deleted. Its writes go out one after
 * another, each naming the revision that the user saw, or what his own writes have made of that.
 */
export function writeItem<Reply>(
  client: QueryClient,
  context: GarageMutationContext,
  { id, seen, change, send, look, settle }: ItemWrite<Reply>,
): Promise<Reply> {
  const write = async () => {
    assertGarageMutationCurrent(context);
    const revision = ownRevision(id, seen);
    let isOwn = true;
    const reply = await verifyWrite(
      send(revision),
      async (error) => {
        const found = await look(revision, error);
        // A larger step holds somebody else's change too, which the user has yet to see.
        isOwn = revisionOf(found) === (revision ?? 0) + 1;
        return found;
      },
      (error) => isOutcomeUnknown(error) || garageConflict(error),
    );
    const next = revisionOf(reply);
    // What has gone out is no longer the post that a write behind this one was meant for.
    const isOut = (reply as Partial<GarageItem> | undefined)?.status === 'sent';
    if (isOwn && !isOut && next > (revision ?? next)) successors.set(keyOf(id, revision), next);
    return reply;
  };
  return optimisticWrite(
    client,
    context.key,
    change,
    () => runSerially(`garage-item:${id}`, write),
    settle,
  );
}

/** The post as the service has answered, unless the list knows a newer one. */
export const withStored = (stored: GarageItem): ListChange =>
  changeItem<GarageItem>(stored.id, (item) =>
    item.edit_rev > stored.edit_rev ? item : { ...item, ...stored },
  );

const revisionOf = (reply: unknown) => (reply as Partial<GarageItem> | undefined)?.edit_rev ?? 0;

/** What the user's own writes have made of each revision. */
const successors = new Map<string, number>();
const keyOf = (id: string, revision: number | undefined) => `${id}:${revision}`;

function ownRevision(id: string, seen: number | undefined): number | undefined {
  let revision = seen;
  for (let next = seen; next !== undefined; next = successors.get(keyOf(id, next))) revision = next;
  return revision;
}
