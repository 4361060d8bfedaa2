/*
 * Keeps each account's deleted records in memory, together with a function that brings each one
 * back. Other code adds entries with moveToTrash; the routes list them, restore one, or drop one
 * or all. Restoring and dropping both go through takeFromTrash, so an entry leaves the list either
 * way.
 */
import { type Family, refuse } from './family';
import { type Account, perAccount } from './world';

type TrashEntry = {
  id: string;
  entity_type: 'garage' | 'parser';
  name: string;
  details: string | null;
  deleted_at: string;
};

/** How deleted records are restored: each family that uses the trash registers its own way here. */
export const getTrash = perAccount(
  () => [] as { entry: TrashEntry; restore: () => void; group_id?: string | null }[],
);

export function moveToTrash(
  account: Account,
  entry: Omit<TrashEntry, 'deleted_at'>,
  restore: () => void,
  group_id?: string | null,
) {
  const deleted_at = new Date().toISOString();
  // New entries go to the front, so the list reads newest first.
  getTrash(account).unshift({ entry: { ...entry, deleted_at }, restore, group_id });
}

export function takeFromTrash(account: Account, type: string, id: string) {
  const all = getTrash(account);
  const index = all.findIndex(({ entry }) => entry.entity_type === type && entry.id === id);
  // For a missing entry the index is -1, and splice(-1, 1) would cut off the last one. A count of
  // 0 removes nothing, so [0] is undefined and the request is refused.
  return all.splice(index, index < 0 ? 0 : 1)[0] ?? refuse(404, 'В корзине этого уже нет');
}

export const trash: Family = (app) => {
  app.get('/trash', (c) => c.json(getTrash(c.var.account).map(({ entry }) => entry)));

  app.post('/trash/restore/:type/:id', (c) => {
    // The entry is out of the trash before its function runs, so a second request for it gets a
    // 404.
    takeFromTrash(c.var.account, c.req.param('type'), c.req.param('id')).restore();
    return c.json({ ok: true });
  });

  app.delete('/trash/:type/:id', (c) => {
    takeFromTrash(c.var.account, c.req.param('type'), c.req.param('id'));
    return c.json({ ok: true });
  });

  app.delete('/trash', (c) => {
    // Empties the array in place, since it is the one that getTrash hands out.
    getTrash(c.var.account).length = 0;
    return c.json({ ok: true });
  });
};
