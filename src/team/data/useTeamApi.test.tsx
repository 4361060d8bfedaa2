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

test('a double tap makes one team; a failure is told, and a screen that is gone sends nothing', async () => {
  const account = await signInTestAccount(service.url);
  const { result, rerender, unmount } = await renderHook(
    ({ visit }: { visit: number }) => {
      const client = useTeamApi(undefined, undefined, visit);
      return { client, task: useTeamTask(client) };
    },
    { wrapper, initialProps: { visit: 1 } },
  );
  const create = (name: string) => () =>
    result.current.client.request('post', '/team/workspaces', TeamWorkspaceSchema, { name });

  await act(async () => {
    const { run } = result.current.task;
    await Promise.all([run(create('Редакция')), run(create('Редакция'))]);
  });
  expect(await account.log('POST', '/team/workspaces')).toHaveLength(1);
  expect(result.current.task).toMatchObject({ busy: false, error: null });

  await account.fault({ path: '/team/workspaces', status: 500 });
  await act(() => result.current.task.run(create('Вторая')));
  expect(result.current.task.error).toMatch(/^Неизвестно, получилось ли/);

  // Nobody listens for lost access here, so the client must stay usable.
  const refusal = { status: 403, headers: { 'x-team-error': 'access_revoked' } };
  await account.fault({ path: '/team/workspaces', ...refusal });
  await act(() => result.current.task.run(create('Третья')));
  expect(result.current.task.error).toMatch(/^Ваш доступ к команде изменился/);

  const { client } = result.current;
  client.lifetime.assert();
  await rerender({ visit: 2 });
  expect(result.current.client).not.toBe(client);
  expect(() => client.lifetime.assert()).toThrow('Team context changed');
  const renewed = result.current.client;
  renewed.lifetime.assert();
  await unmount();
  expect(() => renewed.lifetime.assert()).toThrow('Team context changed');
});

test('a failure is told on the next page too', async () => {
  const told: string[] = [];
  onToast(({ message }) => told.push(message));
  const client = { lifetime: { assert() {} } } as TeamClient;
  const { result, unmount } = await renderHook(() => useTeamTask(client));
  const { run } = result.current;
  await unmount();
  await run(() => Promise.reject(new Error('Сейчас нельзя')));
  expect(told).toEqual(['Сейчас нельзя']);
});
