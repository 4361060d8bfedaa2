/*
 * Builds the routes and the store for a family of simple records from its name and schemas. Each
 * account has its own array, filled from its initial data and then changed in place by the routes.
 * getRecords is returned beside the family, so other code can work on the same records.
 */
import type { z } from 'zod';
import type { BaseRecord, Page } from '@/records/base';
import { generateUuidv7, utcNow } from '@/records/idsAndTimes';
import { type Family, readBody, refuse } from './family';
import { type Account, perAccount } from './world';

type Rules = {
  /** Names the path, and the family's part of the account's initial data. */
  name: string;
  create: z.ZodObject;
  update: z.ZodObject;
  sort?: (a: BaseRecord, b: BaseRecord) => number;
};

/**
 * Times in one ISO format sort correctly as text, so no dates are parsed.
 */
const newestFirst = (a: BaseRecord, b: BaseRecord) => b.created_at.localeCompare(a.created_at);

/** A family of plain records: a paged list, and one record made, changed and deleted. */
export function recordList({ name, create, update, sort = newestFirst }: Rules) {
  const getRecords = perAccount(({ data }) =>
    ((data[name] ?? []) as Record<string, unknown>[]).map((fields, index) => {
      // Initial records keep their order, the first one being the newest.
      const made = new Date(Date.now() - 60_000 * (index + 1)).toISOString();
      // Parsing checks the fields and adds defaults. The raw fields come last to bring back what
      // the schema drops, such as a fixed id or time.
      return stored({ created_at: made, updated_at: made, ...create.parse(fields), ...fields });
    }),
  );
  const find = (account: Account, id: string) =>
    getRecords(account).find((record) => record.id === id) ?? refuse(404, 'Запись не найдена');

  const family: Family = (app) => {
    app.get(`/${name}`, (c) => {
      // toSorted makes a copy, so listing doesn't reorder the stored array.
      const sorted = getRecords(c.var.account).toSorted(sort);
      return c.json(page(sorted, c.req.query()));
    });
    app.post(`/${name}`, async (c) => {
      const record = stored(await readBody(c, create));
      getRecords(c.var.account).push(record);
      return c.json(record, 201);
    });
    app.patch(`/${name}/:id`, async (c) => {
      const record = find(c.var.account, c.req.param('id'));
      // The body is checked before anything is assigned, and updated_at comes last so that a
      // request can't set it.
      Object.assign(record, await readBody(c, update), { updated_at: utcNow() });
      return c.json(record);
    });
    app.delete(`/${name}/:id`, (c) => {
      const records = getRecords(c.var.account);
      // find refuses an unknown id first; otherwise indexOf would give -1 and splice would remove
      // the last record.
      records.splice(records.indexOf(find(c.var.account, c.req.param('id'))), 1);
      return c.body(null, 204);
    });
  };
  return { family, getRecords };
}

/**
 * Passed fields override the generated ones, which lets initial records keep their own ids.
 */
const stored = (fields: Record<string, unknown>): BaseRecord => ({
  id: generateUuidv7(),
  created_at: utcNow(),
  updated_at: utcNow(),
  is_deleted: false,
  ...fields,
});

/**
 * total counts the records before the cut: with 120 of them, offset 100 gives 20 items and a total
 * of 120.
 */
export function page<T>(all: T[], query: { limit?: string; offset?: string }): Page<T> {
  const offset = Number(query.offset ?? 0);
  return { items: all.slice(offset, offset + Number(query.limit ?? 50)), total: all.length };
}
