/*
 * Runs the item actions against a test service and checks mainly that an answer is judged by the
 * state at the time it is given: the right, the community or the clock may have changed since the
 * question was asked. The alert is mocked, so a question stays open until a test calls `agree`.
 * Results are read from the account's log of requests, the collected toasts and the tab's store.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { renderHook, waitFor } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { Alert } from 'react-native';
import { queryClient } from '@/core/cache/sessionCache';
import { ActiveGroupProvider, useActiveGroup } from '@/core/community/activeGroup';
import { GarageScopeProvider } from '@/garage/data/scope/GarageScopeContext';
import { scopeKey } from '@/garage/data/scope/garageScope';
import { useGarageEnv } from '@/garage/data/scope/useGarageEnv';
import { SharedGarageLeaseProvider } from '@/garage/data/team/SharedGarageLeaseContext';
import { captureSharedGarageLease } from '@/garage/data/team/sharedGarageAccess';
import { useGarageList } from '@/garage/data/useGarageList';
import { ALREADY_OUT_TEXT, ITEM_CHANGED_TEXT } from '@/garage/data/writes/tellWriteError';
import { renderSignedIn } from '@/testing/renderSignedIn';
import { collectToasts, signInTestEditor } from '@/testing/testGarage';
import { signInTestAccount } from '@/testing/testSignIn';
import { KITCHEN, TOWN } from '../../../../service/demo/communities';
import { connectedAccount } from '../../../../service/demo/connectedAccount';
import { passTime } from '../../../../service/testing/passTime';
import type { TestAccount } from '../../../../service/testing/testAccount';
import { testService } from '../../../../service/testing/testService';
import { GarageTabProvider, getCollapsedSections, useGarageTabStore } from '../garageTabState';
import { useGarageRights } from './useGarageRights';
import { useItemActions } from './useItemActions';

const service = testService();

/**
 * Shared by all tests in the file, so its calls can add up from one test to the next.
 */
const alert = jest.spyOn(Alert, 'alert').mockImplementation();
const changes = async (account: Pick<TestAccount, 'log'>, id: string) =>
  (await account.log('PATCH')).filter(({ path }) => path.endsWith(id));
/**
 * Presses the second button of the latest alert. If there is no alert or no handler, it does
 * nothing.
 */
const agree = () => alert.mock.lastCall?.[2]?.[1]?.onPress?.();

test('a right that ends while the question is open stops the action', async () => {
  const { editor, scope } = await signInTestEditor(service.url, ['Афиша']);
  const cache = queryClient;
  const lease = captureSharedGarageLease(scopeKey(scope));
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={cache}>
      <GarageScopeProvider scope={scope}>
        <SharedGarageLeaseProvider lease={lease}>
          <GarageTabProvider>{children}</GarageTabProvider>
        </SharedGarageLeaseProvider>
      </GarageScopeProvider>
    </QueryClientProvider>
  );
  // The right is a prop here, so that a rerender can take it away while the question is open.
  const { result, rerender } = await renderHook(
    ({ canPublish }: { canPublish: boolean }) => {
      const { data: items = [], dataUpdatedAt } = useGarageList();
      // canPublish comes after the spread, so the prop wins over the value from the environment.
      const rights = useGarageRights(items, { ...useGarageEnv(), canPublish }, dataUpdatedAt);
      return { items, ...useItemActions(rights, jest.fn(), jest.fn()) };
    },
    { wrapper, initialProps: { canPublish: true } },
  );
  // Answers of the service update the hook outside act, which React would otherwise warn about.
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false });
  await waitFor(() => expect(result.current.items).toHaveLength(1));
  const id = result.current.items[0]?.id ?? '';

  const sent = () => editor.log('POST');

  await result.current.onSendNow(id, false);
  // The right ends between the question and the answer, so agreeing must send nothing.
  await rerender({ canPublish: false });
  agree();
  await result.current.onSendNow(id, false);
  result.current.onUpdate(id, { scheduled_at: '2030-01-01T09:00:00.000Z', status: 'scheduled' });
  // Still the one alert from the first call: without the right, neither sending again nor setting
  // a time asks anything.
  expect(alert).toHaveBeenCalledTimes(1);

  // With the right back, the same post does go out, which shows that only the missing right had
  // stopped it.
  await rerender({ canPublish: true });
  await result.current.onSendNow(id, false);
  agree();
  // Exactly one request also proves that the first agreement sent nothing.
  await waitFor(async () => expect(await sent()).toHaveLength(1));
  // The update that was tried without the right never reached the service.
  expect(await changes(editor, id)).toEqual([]);
});

test('a post is sent only as the question has told: where, and with whose name', async () => {
  // With no target group of its own, the post goes to the active community, which the test can
  // switch.
  const garage = [{ post_text: 'Афиша', target_group: null, signed: true }];
  const account = await signInTestAccount(service.url, { data: { ...connectedAccount(), garage } });
  const { result } = await renderSignedIn(
    () => {
      const { data: items = [], dataUpdatedAt } = useGarageList();
      const rights = useGarageRights(items, useGarageEnv(), dataUpdatedAt);
      return { items, ...useActiveGroup(), ...useItemActions(rights, jest.fn(), jest.fn()) };
    },
    ({ children }) => (
      <ActiveGroupProvider>
        <GarageTabProvider>{children}</GarageTabProvider>
      </ActiveGroupProvider>
    ),
  );
  // The question names the active community, so both the list and that choice must be there before
  // it is asked.
  await waitFor(() => {
    expect(result.current.items).toHaveLength(1);
    expect(result.current.activeGroupId).toBe(String(TOWN));
  });
  const id = result.current.items[0]?.id ?? '';
  const toasts = collectToasts();

  await result.current.onSendNow(id, false);
  // The s flag lets the dot match line breaks, as the message may have several lines.
  expect(alert.mock.lastCall?.[1]).toMatch(/Читатели увидят: подпись админа.*Город у моря/s);
  // Switches the community after the question has named the first one, so the agreement no longer
  // fits where the post would go.
  result.current.setActiveGroupId(String(KITCHEN), { notify: false });
  await waitFor(() => expect(result.current.activeGroupId).toBe(String(KITCHEN)));
  agree();
  await waitFor(() => expect(toasts).toEqual([ITEM_CHANGED_TEXT]));
  expect(await account.log('POST')).toEqual([]);

  // Asking again names the new community.
  await result.current.onSendNow(id, false);
  expect(alert.mock.lastCall?.[1]).toContain('Тёплая кухня');
});

test('a post whose time comes while the question is open is out, and not told as changed', async () => {
  // Due 60 seconds from now, so it is still ahead when the question is asked.
  const scheduled_at = new Date(Date.now() + 60_000).toISOString();
  const garage = [
    { post_text: 'Салют', target_group: String(TOWN), status: 'scheduled', scheduled_at },
  ];
  const account = await signInTestAccount(service.url, { data: { ...connectedAccount(), garage } });
  const { result } = await renderSignedIn(
    () => {
      const { data: items = [], dataUpdatedAt } = useGarageList();
      const rights = useGarageRights(items, useGarageEnv(), dataUpdatedAt);
      return { items, ...useItemActions(rights, jest.fn(), jest.fn()) };
    },
    ({ children }) => <GarageTabProvider>{children}</GarageTabProvider>,
  );
  await waitFor(() => expect(result.current.items).toHaveLength(1));
  const toasts = collectToasts();
  await result.current.onSendNow(result.current.items[0]?.id ?? '', false);
  // Moves 120 seconds on, 60 past the post's time. The time lies after the load and before now,
  // which is when mayBePublished holds for a scheduled post.
  passTime(120_000);
  agree();
  await waitFor(() => expect(toasts).toEqual([ALREADY_OUT_TEXT]));
  // Agreeing must not send a second copy of a post that may already be out.
  expect(await account.log('POST')).toEqual([]);
});

test('a post that gets a time during a search stays in sight, also if its new section was collapsed', async () => {
  const garage = [{ post_text: 'Афиша' }];
  await signInTestAccount(service.url, { data: { ...connectedAccount(), garage } });
  const { result } = await renderSignedIn(
    () => {
      const { data: items = [], dataUpdatedAt } = useGarageList();
      const rights = useGarageRights(items, useGarageEnv(), dataUpdatedAt);
      const tab = useGarageTabStore();
      return { items, tab, ...useItemActions(rights, jest.fn(), jest.fn()) };
    },
    ({ children }) => <GarageTabProvider>{children}</GarageTabProvider>,
  );
  await waitFor(() => expect(result.current.items).toHaveLength(1));
  const { items, tab, onUpdate } = result.current;
  // The section is collapsed only for the search, before the post moves into it.
  tab.setState({ searchQuery: 'афиша', collapsedInSearch: new Set(['timer']) });
  onUpdate(items[0]?.id ?? '', { scheduled_at: '2030-01-01T09:00:00.000Z', status: 'scheduled' });
  // Read right after the update with no wait, so the section has to open at once and not when the
  // service answers.
  expect(getCollapsedSections(tab.getState()).has('timer')).toBe(false);
});

test('a post with more photos than fit neither goes out nor gets a time', async () => {
  // Eleven entries, one more than the limit of ten that the toast names.
  const post_attachments = Array(11).fill({ type: 'photo', url: 'https://example.com/a.jpg' });
  const garage = [{ post_text: 'Афиша', post_attachments }];
  const account = await signInTestAccount(service.url, { data: { ...connectedAccount(), garage } });
  const { result } = await renderSignedIn(
    () => {
      const { data: items = [], dataUpdatedAt } = useGarageList();
      const rights = useGarageRights(items, useGarageEnv(), dataUpdatedAt);
      return { items, ...useItemActions(rights, jest.fn(), jest.fn()) };
    },
    ({ children }) => <GarageTabProvider>{children}</GarageTabProvider>,
  );
  await waitFor(() => expect(result.current.items).toHaveLength(1));
  const id = result.current.items[0]?.id ?? '';
  const toasts = collectToasts();
  // Drops the calls left by earlier tests, which would fail the check below that no question was
  // asked.
  alert.mockClear();
  await result.current.onSendNow(id, false);
  result.current.onUpdate(id, { scheduled_at: '2030-01-01T09:00:00.000Z', status: 'scheduled' });
  // One toast for each attempt: sending and setting a time are both refused for the same reason.
  expect(toasts).toEqual(Array(2).fill('Максимум 10 вложений: уберите лишние'));
  expect(alert).not.toHaveBeenCalled();
  // The refusal comes before any request, so the stored post keeps its state.
  expect(await changes(account, id)).toEqual([]);
});
