import { QueryClientProvider } from '@tanstack/react-query';
import { renderHook, waitFor } from '@testing-library/react-native';
import axios from 'axios';
import { type PropsWithChildren, StrictMode } from 'react';
import { getSessionCache } from '@/core/cache/sessionCache';
import { changeSettings } from '@/core/settings/saveSettings';
import { refreshSettings } from '@/core/settings/settings';
import { signInTestAccount } from '@/testing/testSignIn';
import type { TestAccount } from '../../../service/testing/testAccount';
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

const Wrapper = ({ children }: PropsWithChildren) => (
  <StrictMode>
    <QueryClientProvider client={getSessionCache().queryClient}>{children}</QueryClientProvider>
  </StrictMode>
);

async function openLogin(prepare?: (account: TestAccount) => Promise<unknown>) {
  vk = undefined;
  const account = await signInTestAccount(service.url, { data: {} });
  await prepare?.(account);
  const login = await renderHook(useVkLogin, { wrapper: Wrapper });
  login.result.current.start();
  await waitFor(() => expect(vk).toBeDefined());
  return { ...login, account };
}

test('a login survives a double mount, and all screens learn of it and of its end', async () => {
  const { result, account } = await openLogin();
  await answer('allow');
  await answer('confirm');
  vk?.close();
  await waitFor(() => expect(result.current.phase).toBe('done'));
  expect(result.current.done?.name).toBe('Анна Смирнова');
  const shown = () => getSessionCache().queryClient.getQueryData(['settings']);
  await waitFor(() => expect(shown()).toMatchObject({ vk_auth: { kind: 'vkid' } }));

  await account.request('POST', '/vk-connect/vkid/disconnect');
  await refreshSettings();
  await waitFor(() => expect(result.current.phase).toBe('idle'));
});

test('a save pressed before a login arrives before it, one pressed during it waits', async () => {
  let early: Promise<unknown> | undefined;
  const { account } = await openLogin(async (opened) => {
    await opened.fault({ method: 'POST', path: '/settings', delay: 500 });
    early = changeSettings(() => ({ notify_errors: false }));
  });
  await early;
  const late = changeSettings(() => ({ notify_posted: false }));
  await answer('allow');
  await answer('confirm');
  expect(await account.log('POST', '/settings')).toHaveLength(1);
  vk?.close();
  await late;
  const settings = await account.request('GET', '/settings');
  expect(settings).toMatchObject({ notify_errors: false, notify_posted: false });
  expect(settings).toMatchObject({ vk_token: expect.stringMatching(/./) });
});

test('a login doesn’t wait for one that was left open on another screen', async () => {
  await openLogin();
  vk = undefined;
  const { result } = await renderHook(useVkLogin, { wrapper: Wrapper });
  result.current.start();
  await waitFor(() => expect(vk).toBeDefined());
});

test('a login whose screen has gone asks for nothing more', async () => {
  const { unmount, account } = await openLogin();
  await unmount();
  vk?.close();
  await new Promise((later) => setTimeout(later, 100));
  expect((await account.log('GET')).filter(({ path }) => path.includes('vkid'))).toEqual([]);
});
