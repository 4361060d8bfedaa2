import { waitFor } from '@testing-library/react-native';
import { fastForward } from '@/testing/fastForward';
import { renderSignedIn } from '@/testing/renderSignedIn';
import { collectToasts } from '@/testing/testGarage';
import { signInTestAccount } from '@/testing/testSignIn';
import { passTime } from '../../../service/testing/passTime';
import { testService } from '../../../service/testing/testService';
import { useCreateRequest, useOrderField } from './newOrder';

const service = testService();

test('an order whose reply was lost weeks ago is told as an earlier one, by its name', async () => {
  const account = await signInTestAccount(service.url);
  const open = () =>
    renderSignedIn(() => ({
      url: useOrderField('source_url'),
      details: useOrderField('request_details'),
      ...useCreateRequest(),
    }));
  const { result, unmount } = await open();
  result.current.url.onChangeText('rynok.ru');
  result.current.details.onChangeText('Цены на рыбу');
  await account.fault(
    { method: 'POST', path: '/store/request', lost: 'reply' },
    { path: '/store/orders', skip: 1, times: 99, status: 502 },
  );
  await fastForward(result.current.send());
  await unmount();
  await account.clearFaults();

  passTime(35 * 24 * 3600_000);
  const toasts = collectToasts();
  const later = await open();
  expect(later.result.current.url.value).toBe('rynok.ru');
  await later.result.current.checkUnconfirmed();
  expect(toasts).toEqual([expect.stringMatching(/^Заявка «rynok\.ru» дошла ещё в прошлый раз/)]);
  await waitFor(() => expect(later.result.current.url.value).toBe(''));
});
