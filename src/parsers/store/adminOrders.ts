import { type QueryClient, useMutation, useQuery, useQueryClient } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import { createOnceRunner } from '@/core/api/createOnceRunner';
import { validateListReply } from '@/core/api/validateReply';
import { clientErrorStatus, verifyWrite } from '@/core/api/writeOutcome';
import { LIST_FRESH_MS } from '@/core/cache/listFreshness';
import { type ParserOrder, readParserOrder } from '@/records/parserOrders';
import { useWantedValue } from '@/ui/form/useWantedValue';
import { usePolling } from '@/ui/usePolling';

const PATH = '/admin/parser-store/orders';

export const adminOrdersKey = ['adminParserOrders'] as const;

const loadOrders = async () => validateListReply((await api.get(PATH)).data, readParserOrder);

/** The orders of all customers, for the service's staff. */
export const useAdminOrders = () =>
  useQuery({
    queryKey: adminOrdersKey,
    queryFn: loadOrders,
    staleTime: LIST_FRESH_MS,
    ...usePolling('staffOrders'),
  });

/** The order as it is now; undefined when it is gone. */
async function loadOrder(client: QueryClient, id: string): Promise<ParserOrder | undefined> {
  const orders = await loadOrders();
  // A load that has begun earlier may bring the status of a moment ago.
  await client.cancelQueries({ queryKey: adminOrdersKey });
  client.setQueryData(adminOrdersKey, orders);
  return orders.find((order) => order.id === id);
}

const post = async (id: string, step: string, body?: object): Promise<unknown> =>
  (await api.post(`${PATH}/${id}/${step}`, body)).data;

/** Each step is allowed in one status, and leads to others. */
const STEPS = {
  accept: { from: 'requested', to: ['accepted', 'paid', 'active'] },
  reject: { from: 'requested', to: ['rejected'] },
  deliver: { from: 'paid', to: ['active'] },
};

type Step = keyof typeof STEPS;

const steps = createOnceRunner('parser_order_steps');

/** `isDone` is false when a colleague or the customer had changed the order before, so that nothing was done. */
export type StepOutcome = { isDone: boolean; order?: ParserOrder };

/** Takes one step of an order exactly once, also when two members of the staff press at the same time. */
function useOrderStep(orderId: string, step: Step) {
  const client = useQueryClient();
  const { from, to } = STEPS[step];
  const isRunning = steps.useStatus(`${step} ${orderId}`) !== undefined;

  const take = (body?: object) => {
    let before: ParserOrder | undefined;
    const outcome = steps.change<StepOutcome, StepOutcome>(`${step} ${orderId}`, {
      async prepare() {
        before = await loadOrder(client, orderId);
      },
      async findDone() {
        const order = await loadOrder(client, orderId);
        return order && to.includes(order.status) ? { isDone: true, order } : undefined;
      },
      async send() {
        if (before?.status !== from) return { isDone: false, order: before };
        try {
          await post(orderId, step, body);
        } catch (error) {
          if (clientErrorStatus(error) !== 409) throw error;
          const order = await loadOrder(client, orderId);
          if (order?.status === from) throw error;
          return { isDone: false, order };
        }
        return { isDone: true, order: await loadOrder(client, orderId).catch(() => before) };
      },
    });
    return outcome.finally(() => void client.invalidateQueries({ queryKey: adminOrdersKey }));
  };
  return { take, isRunning };
}

export const useAcceptOrder = (orderId: string) => useOrderStep(orderId, 'accept');
export const useRejectOrder = (orderId: string) => useOrderStep(orderId, 'reject');
export const useDeliverOrder = (orderId: string) => useOrderStep(orderId, 'deliver');

/** Lets the AI answer the customer of an order. */
export function useSetAutopilot({ id: orderId, ai_autopilot = false }: ParserOrder) {
  const client = useQueryClient();
  const { ask } = useWantedValue({
    id: `autopilot ${orderId}`,
    stored: ai_autopilot,
    queryKey: adminOrdersKey,
  });
  const { mutateAsync, isPending } = useMutation({
    mutationFn: (enabled: boolean) =>
      verifyWrite<unknown>(post(orderId, 'autopilot', { enabled }), async () => {
        const order = await loadOrder(client, orderId);
        return order?.ai_autopilot === enabled || undefined;
      }),
    onSettled(_reply, error) {
      const reloaded = client.invalidateQueries({ queryKey: adminOrdersKey });
      // The switch shows what is stored, so it is busy until that has been loaded. A failure is told at once.
      return error ? undefined : reloaded;
    },
    meta: { callerTellsError: true },
  });
  const set = (enabled: boolean) => ask(enabled, mutateAsync, 'Автопилот не переключён');
  return { set, isPending };
}
