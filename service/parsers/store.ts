import type { Family } from '../family';

export const store: Family = (app) => {
  app.get('/store/orders', (c) => c.json(c.var.account.data.orders ?? []));
};
