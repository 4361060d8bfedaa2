import { useQuery } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import { validateListReply } from '@/core/api/validateReply';
import { anyRecord } from '@/records/recordReader';

/** An order of a custom parser. */
export type ParserOrder = {
  id: string;
  /** The staff's messages that the customer has not read. */
  unread?: number;
};

export const parserOrdersKey = ['parserOrders'] as const;

/** The user's orders in the parser store. */
export function useMyOrders() {
  return useQuery({
    queryKey: parserOrdersKey,
    queryFn: async () =>
      validateListReply((await api.get('/store/orders')).data, anyRecord<ParserOrder>),
    refetchInterval: 30_000,
  });
}
