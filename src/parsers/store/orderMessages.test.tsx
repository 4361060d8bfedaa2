import { waitFor } from '@testing-library/react-native';
import type { ParserOrder } from '@/records/parserOrders';
import { renderSignedIn } from '@/testing/renderSignedIn';
import { signInTestAccount } from '@/testing/testSignIn';
import { testService } from '../../../service/testing/testService';
import { useUnreadInStore } from './myOrders';
import { useOrderMessages, useOrderTransport } from './orderMessages';

const service = testService();

test('messages are read only while they are on screen, and the badges follow at once', async () => {
  const account = await signInTestAccount(service.url, {
    data: {
      orders: [
        { unread: 2, client: [{ sender: 'staff', text: 'Готово' }] },
        // Has no way into its messages, so the badges would never be rid of them.
        { unread: 4, status: 'cancelled' },
      ],
    },
  });
  const loadOrder = async () =>
    (await account.request<ParserOrder[]>('GET', '/store/orders'))[0] as ParserOrder;
  const { id: orderId } = await loadOrder();
  const path = `/store/orders/${orderId}/messages`;
  let isShown = false;
  const { result, rerender } = await renderSignedIn(() => ({
    messages: useOrderMessages({ orderId }, isShown),
    transport: useOrderTransport(),
    unread: useUnreadInStore(),
  }));
  await waitFor(() => expect(result.current.unread).toBe(2));
  expect(await account.log('GET', path)).toEqual([]);

  isShown = true;
  // The reload of the orders, which would tell it too, is still on its way.
  await account.fault({ path: '/store/orders', held: 'request', times: 5 });
  await rerender(undefined);
  await waitFor(() => expect(result.current.messages.data).toHaveLength(1));
  expect(result.current.unread).toBe(0);
  await account.letGo();

  // A message whose reply is lost behind a closed chat can't be looked for without reading the others.
  isShown = false;
  await rerender(undefined);
  await account.happens('autopilotAnswers', { order: orderId, text: 'Ау?' });
  const sent = { orderId, message: 'Спасибо', guid: '1' };
  await expect(result.current.transport.isThere(sent)).rejects.toThrow('not on screen');
  expect((await loadOrder()).unread).toBe(1);
});
