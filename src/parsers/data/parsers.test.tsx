/*
 * Runs the hooks for listing, creating, changing and running parsers against a test service, with
 * faults that lose, delay, hold or replace replies. Most tests start with `openParsers`, then
 * compare what the hooks show with what the service has stored or logged. A run at the service
 * goes on until `finishWork`, so a test first waits for the run's POST to show up in the log;
 * before that there is no work to finish.
 */
import { waitFor } from '@testing-library/react-native';
import { onShowOwnGarage } from '@/navigation/navigationEvents';
import type { Page } from '@/records/base';
import type { Parser, ParserCreate } from '@/records/parsers';
import type { GarageItem } from '@/records/posts/garage';
import { fastForward } from '@/testing/fastForward';
import { renderSignedIn } from '@/testing/renderSignedIn';
import { collectToasts } from '@/testing/testGarage';
import { signInTestAccount } from '@/testing/testSignIn';
import { KITCHEN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { testService } from '../../../service/testing/testService';
import { useCreateParser } from './createParser';
import { useParsersList, useUpdateParser } from './parsers';
import { useRunningParsers, useRunParser } from './useRunParser';

const service = testService();

const site = (name: string, rest = {}) => ({
  name,
  source_url: `https://example.com/${name}`,
  cron: '0 9 * * *',
  ...rest,
});

async function openParsers(...parsers: object[]) {
  const account = await signInTestAccount(service.url, {
    data: { ...connectedAccount(), parsers },
  });
  const toasts = collectToasts();
  const { result } = await renderSignedIn(() => ({
    list: useParsersList(),
    create: useCreateParser(),
    update: useUpdateParser(),
    run: useRunParser(),
    running: useRunningParsers(),
  }));
  // Until the list is loaded, `id` would return an empty string.
  await waitFor(() => expect(result.current.list.data).toHaveLength(parsers.length));
  const id = (index: number) => result.current.list.data?.[index]?.id ?? '';
  // Asks the service directly, past the cache, to tell what was saved from what is only shown.
  const stored = () => account.request<Parser[]>('GET', '/parsers');
  const posts = async () => (await account.request<Page<GarageItem>>('GET', '/garage')).total;
  return { account, toasts, result, id, stored, posts };
}

test('a parser whose creation got lost twice over is there once, as the form held it last', async () => {
  const { account, result, stored } = await openParsers(site('new'));
  const body: ParserCreate = { ...site('new'), parser_type: 'site', post_immediately: true };
  // Both calls share this object, so the second attempt can know of the first.
  const parser = { attempts: { sent: [], known: [] }, flush: async () => {} };
  // The parser gets stored but its reply is lost, and after one load of the list the further ones
  // fail as well, so the first attempt can't find out that it succeeded.
  await account.fault(
    { method: 'POST', path: '/parsers', lost: 'reply' },
    { method: 'GET', path: '/parsers', skip: 1, lost: 'request', times: 99 },
  );
  const { create } = result.current;
  await expect(fastForward(create.mutateAsync({ body, ...parser }))).rejects.toThrow();
  await account.clearFaults();
  await create.mutateAsync({ body: { ...body, post_immediately: false }, ...parser });
  // Two parsers, not three: the one from the start and the new one, which the second attempt has
  // switched to false.
  expect((await stored()).map((parser) => parser.post_immediately)).toEqual([false, false]);
  await waitFor(() => expect(result.current.list.data).toHaveLength(2));
});

test('a refused change takes back its own parser only', async () => {
  const { account, result, id } = await openParsers(site('one'), site('two'));
  // The delay keeps the refusal back until the other parser's change has gone through, so undoing
  // it by restoring the whole list would lose that change.
  await account.fault({ path: `/parsers/${id(0)}`, delay: 200, status: 403 });
  const patch = { is_active: false };
  const refused = result.current.update.mutateAsync({ id: id(0), patch }).catch(() => 'refused');
  await result.current.update.mutateAsync({ id: id(1), patch });
  expect(await refused).toBe('refused');
  await waitFor(() =>
    expect(result.current.list.data?.map(({ is_active }) => is_active)).toEqual([true, false]),
  );
});

test('a switch flipped to and fro ends as it was left', async () => {
  const { account, result, id, stored } = await openParsers(site('one'));
  // If both requests went out at once, the delayed first one would land last and leave the switch
  // off.
  await account.fault({ method: 'PATCH', path: `/parsers/${id(0)}`, delay: 200 });
  const flip = (is_active: boolean) =>
    result.current.update.mutateAsync({ id: id(0), patch: { is_active } });
  await Promise.all([flip(false), flip(true)]);
  expect((await stored()).map(({ is_active }) => is_active)).toEqual([true]);
});

test('a run whose reply got lost is not offered as failed, and its posts come', async () => {
  const { account, toasts, result, id, posts } = await openParsers(site('one'), site('two'));
  // `acts` lets the run take place although the reply is a 504.
  await account.fault({ path: `/parsers/${id(0)}/run-now`, status: 504, acts: true });
  const first = result.current.run.mutateAsync({ id: id(0) });
  await waitFor(() => expect(result.current.running).toEqual([id(0)]));
  const second = result.current.run.mutateAsync({ id: id(1) });
  await waitFor(() => expect(result.current.running).toEqual([id(0), id(1)]));
  // Both runs must have reached the service, or `finishWork` would end only one of them.
  await waitFor(async () => expect(await account.log('POST')).toHaveLength(2));
  await account.finishWork();
  await Promise.all([first, second]);
  // Sorted, as either run may be told first.
  expect(toasts.toSorted()).toEqual(['Парсинг завершён: создано 3', 'Статус: успешно']);
  expect(await posts()).toBe(6);
});

test('the end of a run takes back no change that was saved meanwhile', async () => {
  const { account, result, id } = await openParsers(site('one'));
  // The run ends at the service while its reply, which still has the parser switched on, is held
  // back until after the change.
  await account.fault({ path: `/parsers/${id(0)}/run-now`, held: 'reply' });
  const run = result.current.run.mutateAsync({ id: id(0) });
  await waitFor(async () => expect(await account.log('POST')).toHaveLength(1));
  await account.finishWork();
  await waitFor(async () =>
    expect(await account.request('GET', '/parsers')).toMatchObject([{ last_status: 'success' }]),
  );
  await result.current.update.mutateAsync({ id: id(0), patch: { is_active: false } });
  // With the list's requests held, no refetch can repair the cache, so the check sees only what
  // the run's reply did to it.
  await account.fault({ method: 'GET', path: '/parsers', held: 'request', times: 9 });
  await account.letGo();
  await run;
  expect(result.current.list.data).toMatchObject([{ is_active: false, last_status: 'success' }]);
  await account.letGo();
});

test('a run that goes on elsewhere is not started twice, and is watched to its end', async () => {
  const { account, toasts, result, id, stored, posts } = await openParsers(site('one'));
  const other = account.request('POST', `/parsers/${id(0)}/run-now`);
  await waitFor(async () => expect(await stored()).toMatchObject([{ last_status: 'running' }]));
  // Resolves before `finishWork`, so it doesn't wait for the other run; the success awaited at the
  // end has to come from watching.
  await result.current.run.mutateAsync({ id: id(0) });
  expect(toasts).toEqual(['Статус: выполняется']);
  await account.finishWork();
  await other;
  expect(await posts()).toBe(3);
  await waitFor(() => expect(result.current.list.data?.[0]?.last_status).toBe('success'));
});

test('a run that outlasts its request is watched also where no list of parsers is shown', async () => {
  const account = await signInTestAccount(service.url, {
    data: { ...connectedAccount(), parsers: [site('one')] },
  });
  const [parser] = await account.request<Parser[]>('GET', '/parsers');
  const id = parser?.id ?? '';
  // The reply claims that the run is still under way, while `acts` lets it take place, so only a
  // later load can tell that it has ended.
  const body = { parser: { ...parser, last_status: 'running' } };
  await account.fault({ path: `/parsers/${id}/run-now`, status: 200, body, acts: true });
  const { result } = await renderSignedIn(() => useRunParser());
  const loads = async () => (await account.log('GET', '/parsers')).length;
  const before = await loads();
  const run = result.current.mutateAsync({ id });
  await waitFor(async () => expect(await account.log('POST')).toHaveLength(1));
  await account.finishWork();
  await run;
  // No hook here shows the list, so neither of the two loads comes from `useParsersList`.
  await waitFor(async () => expect(await loads()).toBe(before + 2));
});

test.each([
  ['an event listing tells all errors', true, 'Один\nДва\nТри\nЧетыре'],
  [
    'a site tells their number and the first ones',
    false,
    'Парсинг: ошибок 4. Создано: 0\nОдин\nДва',
  ],
])('a run of %s', async (_, is_snapshot, told) => {
  const { account, toasts, result, id } = await openParsers(site('one', { is_snapshot }));
  const parser = { ...result.current.list.data?.[0], last_status: 'failed' };
  const body = { parser, errors: ['Один', 'Два', 'Три', 'Четыре'] };
  await account.fault({ path: `/parsers/${id(0)}/run-now`, status: 200, body });
  await result.current.run.mutateAsync({ id: id(0) });
  expect(toasts).toEqual([told]);
});

test.each([
  ['the active community', [], 'active'],
  ['another one', [String(KITCHEN)], 'all'],
])('a run that adds posts for %s brings them to the screen', async (_, default_groups, place) => {
  const { account, result, id, posts } = await openParsers(site('one', { default_groups }));
  const shown: string[] = [];
  // Collects each call to show the garage, so that one too many would be noticed: two runs must
  // give one entry.
  const stop = onShowOwnGarage((wanted) => shown.push(wanted));
  // The log keeps earlier POSTs, so the count to wait for grows from 1 to 2.
  for (const requests of [1, 2]) {
    const run = result.current.run.mutateAsync({ id: id(0) });
    await waitFor(async () => expect(await account.log('POST')).toHaveLength(requests));
    await account.finishWork();
    await run;
  }
  stop();
  // The second run adds none.
  expect([await posts(), shown]).toEqual([3, [place]]);
});

test('a run agreed to twice is one', async () => {
  const { account, result, id, posts } = await openParsers(site('one'));
  const { run } = result.current;
  // Both calls start before either has ended, so only one of them may send a POST.
  const both = [run.mutateAsync({ id: id(0) }), run.mutateAsync({ id: id(0) })];
  await waitFor(async () => expect(await account.log('POST')).toHaveLength(1));
  await account.finishWork();
  await Promise.all(both);
  expect(await posts()).toBe(3);
  // Checked again at the end, in case the second call sent its POST only after the first had
  // finished.
  expect(await account.log('POST')).toHaveLength(1);
});

test('what another device changes is asked about before the run, also while the user thinks', async () => {
  const { account, result, id } = await openParsers(site('one'));
  const publish = (post_immediately: boolean) =>
    account.request('PATCH', `/parsers/${id(0)}`, { post_immediately });
  const asked: boolean[] = [];
  await result.current.run.mutateAsync({
    id: id(0),
    // The answer `asked` makes the run look at the parser again before it starts: the first call
    // sees false and changes it to true, the second sees true and refuses.
    mayRun: async ({ post_immediately }) => {
      asked.push(post_immediately);
      if (post_immediately) return false;
      await publish(true);
      return 'asked';
    },
  });
  expect(asked).toEqual([false, true]);
  expect(await account.log('POST')).toEqual([]);
});
