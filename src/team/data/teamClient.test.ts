import { isCancel } from 'axios';
import { z } from 'zod';
import { queryClient } from '@/core/cache/sessionCache';
import { captureAccountSession, changeAccountSession } from '@/core/session/accountSession';
import { generateUuidv7 } from '@/records/idsAndTimes';
import { TeamCommunitySchema, TeamOkReply, TeamWorkspaceSchema } from '@/records/team';
import { signInTestAccount } from '@/testing/testSignIn';
import { testService } from '../../../service/testing/testService';
import { loadFirstEditorCommunity } from './editorWorkspaces';
import { createTeamClient } from './teamClient';
import { teamError } from './teamErrors';
import { teamScopeKey } from './teamKeys';
import { createTeamLifetime } from './teamLifetime';

const service = testService();

const Anything = z.unknown();

async function openTeam() {
  const account = await signInTestAccount(service.url);
  const heard = { onDenied: jest.fn(), onUnavailable: jest.fn() };
  const client = createTeamClient(createTeamLifetime(), queryClient, () => heard);
  const team = await client.request('post', '/team/workspaces', TeamWorkspaceSchema, {
    name: 'Редакция',
  });
  const path = `/team/workspaces/${team.id}`;
  const communities = () =>
    client.request('get', `${path}/communities`, z.array(TeamCommunitySchema));
  return { account, client, path, communities, ...heard };
}

test('a record that is gone is not taken for a lost right', async () => {
  const { account, path, communities, onDenied } = await openTeam();
  // The text is meant for programmers.
  const body = { detail: 'Not Found' };
  await account.fault({ path: `${path}/communities`, status: 404, body });
  const failure = await communities().catch((error) => error);
  expect(teamError(failure)).toBe('Ваш доступ к команде изменился. Обновите список команд.');
  expect(onDenied).not.toHaveBeenCalled();
  expect(await communities()).toEqual([]);
});

test.each([
  ['the team is gone from the list and refused by name', [{ status: 404 }], true],
  [
    'the service names the refusal',
    [{ status: 403, headers: { 'x-team-error': 'access_revoked' } }],
    false,
  ],
] as const)('access ends when %s; nothing more is sent', async (_, [fault], isGone) => {
  const { account, client, path, communities, onDenied } = await openTeam();
  if (isGone) await account.request('DELETE', path);
  await account.fault({ path: `${path}/communities`, ...fault });
  await expect(communities()).rejects.toThrow();
  expect(onDenied).toHaveBeenCalledTimes(1);
  const sent = (await account.log()).length;
  const next = client.request('get', '/team/state', Anything);
  await expect(next).rejects.toMatchObject({
    name: 'CanceledError',
    message: 'Team context changed',
  });
  expect(await account.log()).toHaveLength(sent);
});

test('silence is told apart from a refusal, and so is a reply that nobody understands', async () => {
  const { account, client, path, communities, onDenied, onUnavailable } = await openTeam();
  await account.fault(
    { path: `${path}/communities`, lost: 'reply' },
    { path: `${path}/leave`, status: 200, body: { ok: false } },
  );
  await expect(communities()).rejects.toThrow();
  expect(onUnavailable).toHaveBeenCalledTimes(1);
  const odd = await client.request('post', `${path}/leave`, TeamOkReply).catch((error) => error);
  expect(teamError(odd)).toMatch(/^Приложение не поняло ответ сервера/);
  expect(onDenied).not.toHaveBeenCalled();

  // The same before the app is open, where no client watches.
  await account.fault({ path: '/team/workspaces', status: 200, body: [{ id: 'team' }] });
  const unread = await loadFirstEditorCommunity('team').catch((error) => error);
  expect(teamError(unread)).toMatch(/^Приложение не поняло ответ сервера/);
});

test('a write renews every team list of the account, and a late reply reaches no other', async () => {
  const { account, client, communities, onDenied } = await openTeam();
  const key = [...teamScopeKey(captureAccountSession().id), 'workspaces'];
  queryClient.setQueryData(key, []);
  await client.request('post', '/team/workspaces', TeamWorkspaceSchema, { name: 'Вторая' });
  expect(queryClient.getQueryState(key)?.isInvalidated).toBe(true);

  await account.fault({
    path: '*',
    delay: 100,
    status: 403,
    headers: { 'x-team-error': 'access_revoked' },
  });
  const late = communities().catch((error) => error);
  changeAccountSession(generateUuidv7());
  expect(isCancel(await late)).toBe(true);
  expect(onDenied).not.toHaveBeenCalled();
});
