import { focusManager } from '@tanstack/react-query';
import { waitFor } from '@testing-library/react-native';
import { type ReactNode, useSyncExternalStore } from 'react';
import { createStore } from 'zustand';
import { useStoriesList } from '@/garage/data/stories';
import { renderSignedIn } from '@/testing/renderSignedIn';
import { signInTestAccount } from '@/testing/testSignIn';
import { BackHandlerScope } from '@/ui/layout/BackHandlerScope';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { testService } from '../../../service/testing/testService';
import { useBestTime, usePostsListInfinite } from './publishedPosts';

const service = testService();

const isShown = createStore(() => true);
function Page({ children }: { children: ReactNode }) {
  const active = useSyncExternalStore(isShown.subscribe, isShown.getState);
  return <BackHandlerScope active={active}>{children}</BackHandlerScope>;
}

test('hidden statistics ask nothing, and are fetched again when the user comes back to them', async () => {
  const account = await signInTestAccount(service.url, { data: connectedAccount() });
  const { cache } = await renderSignedIn(
    () => [usePostsListInfinite(null).data, useBestTime(null).data, useStoriesList(null, 7).data],
    Page,
  );
  const asked = async () => (await account.log('GET')).map(({ path }) => path).sort();
  const once = ['/stats/best-time', '/stats/posts/list', '/vk/stories'];
  await waitFor(async () => expect(await asked()).toEqual(once));
  await waitFor(() => expect(cache.isFetching()).toBe(0));

  isShown.setState(false);
  await new Promise((resolve) => setTimeout(resolve, 20));
  void cache.invalidateQueries();
  focusManager.setFocused(false);
  focusManager.setFocused(true);
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(await asked()).toEqual(once);

  isShown.setState(true);
  await waitFor(async () => expect(await asked()).toEqual([...once, ...once].sort()));
});
