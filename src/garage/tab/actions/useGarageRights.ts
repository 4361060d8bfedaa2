import { useStableCallbacks } from '@/core/useStableCallbacks';
import { useGarageScope } from '@/garage/data/scope/GarageScopeContext';
import type { GarageEnv } from '@/garage/data/scope/garageEnv';
import { garageItemEditable, selectableGarageIds } from '@/garage/data/scope/garageRights';
import { isBeingPublished } from '@/garage/data/writes/publications';
import type { GarageItem } from '@/records/posts/garage';
import { groupNameOf } from '../rows/describeItem';

/** The service's time for a planned post. */
const PUBLISHING_MS = 120_000;

/** What the user may do, as it stands at the moment of asking: rights end while a question is open. */
export function useGarageRights(items: GarageItem[], env: GarageEnv, loadedAt: number) {
  const scope = useGarageScope();
  const canPublish = scope.kind === 'personal' || env.canPublish;
  const isEditable = (item: GarageItem) =>
    garageItemEditable(scope, item, env.adsAllowed, canPublish);
  const find = (id: string) => items.find((item) => item.id === id);

  return useStableCallbacks({
    canPublish: () => canPublish,
    canActOnItem(id: string) {
      if (isBeingPublished(id)) return false;
      if (scope.kind === 'personal') return true;
      const item = find(id);
      return item !== undefined && isEditable(item);
    },
    /** Those of the ids that are loaded and may be changed. */
    selectable: (ids: Iterable<string>) =>
      selectableGarageIds(scope, ids, items, env.adsAllowed, canPublish).filter(
        (id) => !isBeingPublished(id),
      ),
    /** With the revision that the user sees, so that nothing newer is published unseen. */
    actionOf: (id: string) => ({ id, rev: find(id)?.edit_rev }),
    /** The community that its card names, where there are several. */
    placeOf(id: string) {
      const item = find(id);
      return item && env.groups.length > 1 ? groupNameOf(item, env, scope) : undefined;
    },
    isTrashOn: () => env.trashEnabled,
    /** It is out, or the service may be publishing it: the list was loaded before its time or just after it. */
    mayBeOut(id: string) {
      const { status, scheduled_at } = find(id) ?? {};
      if (status === 'sent') return true;
      const isAwaited = status === 'scheduled' || status === 'queued';
      const time = Date.parse(scheduled_at ?? '');
      return isAwaited && time >= loadedAt - PUBLISHING_MS && time <= Date.now();
    },
  });
}
