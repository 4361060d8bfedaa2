/*
 * Checks how useTeamApi and useTeamTask behave together when actions overlap, fail or outlive
 * their page. The first test sends requests to a test service through one client and one task; its
 * steps share an account, so the final list depends on all of them. The second replaces the client
 * with a stub and rejects promises by hand, so that a failure can arrive just after the page has
 * changed.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { queryClient } from '@/core/cache/sessionCache';
import { onToast } from '@/core/toast';
import { TeamWorkspaceSchema } from '@/records/team';
import { signInTestAccount } from '@/testing/testSignIn';
import { testService } from '../../../service/testing/testService';
import type { TeamClient } from './teamClient';
import { useTeamApi } from './useTeamApi';
import { useTeamTask } from './useTeamTask';

const service = testService();

const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
);

test('a double tap makes one team; what was begun goes on without its page, and its failure is told', async () => {
  const account = await signInTestAccount(service.url);
  const told: string[] = [];
  onToast(({ message }) => told.push(message));
  const { result, unmount } = await renderHook(
    () => {
      const client = useTeamApi();
      return { client, task: useTeamTask(client) };
    },
    { wrapper },
  );
  // This function comes from an early render and is used to the end, even after unmounting. That
  // works because the task keeps its lock in a ref, not in state.
  const { change } = result.current.task;
  const { request } = result.current.client;
  const create = (name: string) =>
    change('Команда не создана', () =>
      request('post', '/team/workspaces', TeamWorkspaceSchema, { name }),
    );

  await act(async () => {
    // The second call comes before a new render, so `busy` could not stop it. The ref `isRunning`
    // is already set, and it returns without sending.
    await Promise.all([create('Редакция'), create('Редакция')]);
  });
  expect(await account.log('POST', '/team/workspaces')).toHaveLength(1);
  expect(result.current.task).toMatchObject({ busy: false, error: null });

  await account.fault({ path: '/team/workspaces', status: 500 });
  await act(() => create('Вторая'));
  expect(result.current.task.error).toMatch(/^Ответ сервера не дошёл/);

  // Nobody listens for lost access here, so the client must stay usable.
  const refusal = { status: 403, headers: { 'x-team-error': 'access_revoked' } };
  await account.fault({ path: '/team/workspaces', ...refusal });
  await act(() => create('Третья'));
  // A closed lifetime would have left `error` at null, as the task keeps no failure of a client
  // that isn't open.
  expect(result.current.task.error).toMatch(/^Ваш доступ к команде изменился/);
  expect(told).toEqual([]);

  await account.fault({ path: '/team/workspaces', held: 'request', ...refusal });
  let late: Promise<void> | undefined;
  await act(async () => {
    late = create('Четвёртая');
  });
  // The request is still held, so its refusal arrives when the page is gone and goes to a toast
  // instead of `error`.
  await unmount();
  await account.letGo();
  await late;
  expect(told).toEqual([expect.stringMatching(/^Команда не создана. Ваш доступ/)]);
  await create('Пятая');
  expect(await account.request('GET', '/team/workspaces')).toMatchObject([
    { name: 'Редакция' },
    { name: 'Пятая' },
  ]);
});

test('a failure belongs to the page where its action was begun', async () => {
  const told: string[] = [];
  onToast(({ message }) => told.push(message));
  // The task uses only `assert` of its client; one that never throws counts as open.
  const client = { lifetime: { assert() {} } } as TeamClient;
  const { result, rerender } = await renderHook(
    ({ page }: { page: string }) => useTeamTask(client, page),
    { initialProps: { page: 'invite' } },
  );
  const refuse = [] as (() => void)[];
  const send = () =>
    new Promise((_, reject) => refuse.push(() => reject(new Error('Сейчас нельзя'))));
  const press = () =>
    act(async () => void result.current.change('Приглашение не отправлено', send));
  await press();
  await act(async () => refuse[0]?.());
  expect(result.current.error).toBe('Сейчас нельзя');
  await press();
  // `ownPage` stays 'invite' while `shownPage` becomes 'hub', so the second failure goes to a
  // toast and the new page shows no error.
  await rerender({ page: 'hub' });
  await act(async () => refuse[1]?.());
  expect([result.current.error, told]).toEqual([
    null,
    ['Приглашение не отправлено. Сейчас нельзя'],
  ]);
});
