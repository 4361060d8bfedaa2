import { renderHook, waitFor } from '@testing-library/react-native';
import axios from 'axios';
import { StrictMode } from 'react';
import { getSessionCache } from '@/core/cache/sessionCache';
import { signInTestAccount } from '@/testing/testSignIn';
import { testService } from '../../../service/testing/testService';
import { useVkLogin } from './useVkLogin';

const service = testService();

// State changes when requests end, which no `act` surrounds here.
beforeEach(() => {
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false });
});

/** The URL that the browser was opened with, and what closes the browser. */
let vk: { url: string; close: () => void } | undefined;
jest.mock('@/platform/dialogs/authBrowser', () => ({
  openAuthBrowser: (url: string) =>
    new Promise((resolve) => {
      vk = { url, close: () => resolve('success') };
    }),
}));
const answer = (given: string) =>
  axios.post(vk?.url ?? '', `answer=${given}`, {
    headers: { 'Content-Type': 'application/x-www-form-urlencoded' },
  });

async function openLogin() {
  vk = undefined;
  const account = await signInTestAccount(service.url, { data: {} });
  const login = await renderHook(useVkLogin, { wrapper: StrictMode });
  login.result.current.start();
  await waitFor(() => expect(vk).toBeDefined());
  return { ...login, account };
}

test('a login survives a double mount, and all screens learn of it', async () => {
  const { result } = await openLogin();
  await answer('allow');
  await answer('confirm');
  vk?.close();
  await waitFor(() => expect(result.current.phase).toBe('done'));
  expect(result.current.done?.name).toBe('Анна Смирнова');
  const shown = () => getSessionCache().queryClient.getQueryData(['settings']);
  await waitFor(() => expect(shown()).toMatchObject({ vk_auth: { kind: 'vkid' } }));
});

test('a login whose screen has gone asks for nothing more', async () => {
  const { unmount, account } = await openLogin();
  await unmount();
  vk?.close();
  await new Promise((later) => setTimeout(later, 100));
  expect((await account.log('GET')).filter(({ path }) => path.includes('vkid'))).toEqual([]);
});
