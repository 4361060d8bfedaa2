/*
 * Runs the import hook against a test service and checks for which community a post is saved, how
 * many times it is added and what the user is told. The hook is mounted inside
 * `ActiveGroupProvider`, because the active community is the target when the parser offers none.
 * Results are read from the service's garage and request log, and from the collected toasts,
 * rather than from the hook's return value.
 */
import { act, waitFor } from '@testing-library/react-native';
import { ActiveGroupProvider, useActiveGroup } from '@/core/community/activeGroup';
import { useParsersList } from '@/parsers/data/parsers';
import { fastForward } from '@/testing/fastForward';
import { renderSignedIn } from '@/testing/renderSignedIn';
import { collectToasts } from '@/testing/testGarage';
import { signInTestAccount } from '@/testing/testSignIn';
import { KITCHEN, TOWN } from '../../service/demo/communities';
import { connectedAccount, connectedGroups } from '../../service/demo/connectedAccount';
import { passTime } from '../../service/testing/passTime';
import { testService } from '../../service/testing/testService';
import { useImportToGarage } from './useImportToGarage';

const service = testService();

// Each row gives the end of the test's name, the community set in the parser and the one that the
// post must be saved for.
test.each([
  ['was disconnected goes to the active one', '999', TOWN],
  // VK hasn't told the number yet.
  ['is connected by its short name goes there', String(KITCHEN), KITCHEN],
])('a post found by a parser whose community %s', async (_, target, expected) => {
  const parser = {
    parser_type: 'vk_search',
    name: 'Хлеб',
    keyword: 'хлеб',
    default_groups: [target],
  };
  // In the second case the connected community carries a short name where the parser has its
  // number, so comparing the two as text finds no match.
  const groups = connectedGroups().map((group) =>
    group.group_id === target ? { ...group, group_id: 'teplaya_kuhnya' } : group,
  );
  const account = await signInTestAccount(service.url, {
    data: { ...connectedAccount({ groups }), parsers: [parser] },
  });
  const { result } = await renderSignedIn(() => {
    const list = useParsersList();
    return { list, toGarage: useImportToGarage(list.data?.[0]), ...useActiveGroup() };
  }, ActiveGroupProvider);
  // Before both have arrived the hook works without the parser, or without an active community to
  // fall back on, and a press would test something else.
  await waitFor(() => {
    expect(result.current.list.data).toHaveLength(1);
    expect(result.current.activeGroupId).toBe(String(TOWN));
  });
  const source = { source_url: 'https://vk.ru/wall-1_2', source_group_name: 'Пекарня' };
  const post = { text: 'Ржаной хлеб', attachments: [], ...source };
  await result.current.toGarage(post);
  const items = await account.garage();
  expect(items).toMatchObject([{ post_text: 'Ржаной хлеб', target_group: String(expected) }]);
});

test('a post that waits for one community can be imported for another one, once', async () => {
  const account = await signInTestAccount(service.url, { data: connectedAccount() });
  const { result } = await renderSignedIn(
    () => ({ toGarage: useImportToGarage(), ...useActiveGroup() }),
    ActiveGroupProvider,
  );
  await waitFor(() => expect(result.current.activeGroupId).toBe(String(TOWN)));
  const source = { source_url: 'https://vk.ru/wall-1_3', source_group_name: 'Пекарня' };
  const post = { text: 'Ржаной хлеб', attachments: [], ...source };
  const toasts = collectToasts();
  await result.current.toGarage(post, 'Не перенесено: опрос');
  // The note given as the second argument follows the message of success in the same toast.
  expect(toasts).toEqual(['Добавлено в Гараж. Не перенесено: опрос']);
  await act(async () => result.current.setActiveGroupId(String(KITCHEN)));
  // The record waiting for the first community must not block this press, as the target is another
  // one now. The press after it has the same target and must add nothing.
  await result.current.toGarage(post);
  await result.current.toGarage(post);
  const items = await account.garage();
  // Three presses, two records, the newer one first.
  expect(items.map(({ target_group }) => target_group)).toEqual([String(KITCHEN), String(TOWN)]);
});

test.each([
  ['a post that waits far down in the garage is not added again', 'pending', undefined, 0],
  ['one that was published is', 'sent', undefined, 1],
  ['one that was published is, also after a lost reply', 'sent', 'reply', 1],
] as const)('%s', async (_, status, lost, added) => {
  const source = { source_url: 'https://vk.ru/wall-1_4', source_group_name: 'Пекарня' };
  // The post comes after 60 newer ones, so a look at only the newest few would miss it.
  const garage = [...Array(60).fill({ post_text: 'Новее' }), { ...source, status }];
  const account = await signInTestAccount(service.url, { data: { ...connectedAccount(), garage } });
  // The service does save the post here; only its answer gets lost.
  if (lost) await account.fault({ method: 'POST', path: '/garage/from-message', lost });
  const toasts = collectToasts();
  const { result } = await renderSignedIn(() => useImportToGarage(), ActiveGroupProvider);
  await result.current({ text: 'Ржаной хлеб', attachments: [], ...source });
  expect(toasts).toEqual([added ? 'Добавлено в Гараж' : 'Этот пост уже добавлен']);
  // Counted at the service: even after a lost reply there is one request, so the import was not
  // simply sent again.
  expect(await account.log('POST', '/garage/from-message')).toHaveLength(added);
});

test('weeks after an import whose reply was lost, and whose post was published since, a press says so and the next one adds it again', async () => {
  const account = await signInTestAccount(service.url, { data: connectedAccount() });
  const { result } = await renderSignedIn(
    () => ({ toGarage: useImportToGarage(), ...useActiveGroup() }),
    ActiveGroupProvider,
  );
  await waitFor(() => expect(result.current.activeGroupId).toBe(String(TOWN)));
  const source = { source_url: 'https://vk.ru/wall-1_5', source_group_name: 'Пекарня' };
  const post = { text: 'Ржаной хлеб', attachments: [], ...source };
  // The garage can be read once before sending. Then the reply to the import is lost and the reads
  // that could confirm it fail with 502, so whether the post arrived stays unknown.
  await account.fault(
    { method: 'POST', path: '/garage/from-message', lost: 'reply' },
    { path: '/garage', skip: 1, times: 99, status: 502 },
  );
  await fastForward(result.current.toGarage(post));
  await account.clearFaults();
  const [made] = await account.garage();
  // Once published, the post no longer waits in the garage, so a search among the waiting ones
  // alone would take it for never added.
  await account.request('POST', `/garage/${made?.id}/send-now`);

  await account.hideClock();
  // 35 days in milliseconds: the doubt about the import has to outlast them.
  passTime(35 * 24 * 3600_000);
  const toasts = collectToasts();
  await result.current.toGarage(post);
  // This press adds nothing: there is still just the published record, and the first toast asks
  // for another press.
  expect(await account.garage()).toMatchObject([{ status: 'sent' }]);
  await result.current.toGarage(post);
  // The user has been told, so the same press now counts as a wish to add the post again, beside
  // the published one.
  expect(await account.garage()).toMatchObject([{ status: 'pending' }, { status: 'sent' }]);
  expect(toasts).toEqual([
    expect.stringMatching('уже вышел.*нажмите ещё раз'),
    'Добавлено в Гараж',
  ]);
});
