import { z } from 'zod';
import type { BaseRecord } from '@/records/base';
import { type Family, readBody, refuse } from './family';
import { recordList } from './recordList';

const label = z.string().min(1).max(30);
const params = z.record(z.string(), z.unknown());
const sort_order = z.int().min(0).max(10);

type Shortcut = BaseRecord & { sort_order: number };
const place = (record: BaseRecord) => (record as Shortcut).sort_order;

const list = recordList({
  name: 'shortcuts',
  create: z.object({
    shortcut_type: z.string().min(1).max(50),
    label,
    params: params.default({}),
    sort_order: sort_order.default(0),
  }),
  update: z.object({ label, params, sort_order }).partial(),
  sort: (a, b) => place(a) - place(b),
});

const Order = z.object({ items: z.array(z.object({ id: z.guid(), sort_order })) });

export const shortcuts: Family = (app) => {
  app.put('/shortcuts/reorder', async (c) => {
    const { items } = await readBody(c, Order);
    const records = list.getRecords(c.var.account);
    for (const { id, sort_order } of items) {
      const record = records.find((each) => each.id === id) ?? refuse(404, 'Ярлык не найден');
      Object.assign(record, { sort_order });
    }
    return c.json({ ok: true });
  });
  list.family(app);
};
