import { focusManager, useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';
import { api } from '@/core/api/api';
import { validateListReply } from '@/core/api/validateReply';
import { type ParserOrder, readParserOrder } from '@/records/parserOrders';
import { usePolling } from '@/ui/usePolling';
import { parsersKey } from '../data/parserRecords';
import { hasChat } from './orderTexts';

export const parserOrdersKey = ['parserOrders'] as const;

export const loadMyOrders = async () =>
  validateListReply((await api.get('/store/orders')).data, readParserOrder);

const countReady = (orders: readonly ParserOrder[]) =>
  orders.filter(({ status }) => status === 'active').length;

/** The user's orders in the parser store. */
export function useMyOrders() {
  const client = useQueryClient();
  const polling = usePolling('orders');
  return useQuery({
    queryKey: parserOrdersKey,
    queryFn: async () => {
      const orders = await loadMyOrders();
      const before = client.getQueryData<ParserOrder[]>(parserOrdersKey);
      // The staff have put a finished parser among the user's.
      if (before && countReady(orders) > countReady(before)) {
        void client.invalidateQueries({ queryKey: parsersKey });
      }
      return orders;
    },
    ...polling,
    // Most accounts have none: for them the start and each return are enough.
    refetchInterval: ({ state }) => Boolean(state.data?.length) && polling.refetchInterval,
  });
}

/** Messages of the staff that the user has not read and can open, in all orders. */
export function useUnreadInStore(): number {
  const { data: orders = [] } = useMyOrders();
  return orders.filter(hasChat).reduce((sum, { unread = 0 }) => sum + unread, 0);
}

/** Reloads the orders whenever the app comes back, however fresh they are. */
export function useStoreRefreshOnForeground() {
  const client = useQueryClient();
  useEffect(
    () =>
      focusManager.subscribe((isFocused) => {
        if (isFocused) void client.invalidateQueries({ queryKey: parserOrdersKey });
      }),
    [client],
  );
}
