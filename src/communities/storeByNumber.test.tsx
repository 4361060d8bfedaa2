import { waitFor } from '@testing-library/react-native';
import { queryClient } from '@/core/cache/sessionCache';
import { rememberCommunityNumber } from '@/core/community/communityNumbers';
import { accountStorageKey } from '@/core/session/accountSession';
import { reloadSettings } from '@/core/settings/settings';
import { accountDraftStore, readDraft, storeDraft } from '@/drafts/draftStore';
import { draftKey, messageDrafts } from '@/messages/data/messageDrafts';
import type { Settings } from '@/records/settings/settings';
import { renderSignedIn } from '@/testing/renderSignedIn';
import { signInTestAccount } from '@/testing/testSignIn';
import { demoBot } from '../../service/demo/bots';
import { TOWN } from '../../service/demo/communities';
import { connectedAccount, connectedGroups } from '../../service/demo/connectedAccount';
import { testService } from '../../service/testing/testService';
import { useReaddressing } from './readdress';
import { storeByNumber, useUnfinishedMove } from './storeByNumber';

const service = testService();
const number = String(TOWN);
const name = 'gorod_u_morya';
const groups = connectedGroups();

/** The town by its short name, and the entries that its number has as well. */
async function start(...present: object[]) {
  const town = {
    group_id: name,
    bot: demoBot(),
    birthday: { enabled: true, text: 'С днём рождения!' },
  };
  const account = await signInTestAccount(service.url, {
    data: {
      ...connectedAccount({
        tg_forward_groups: [name],
        groups: [
          ...groups.map((group) => (group.group_id === number ? { ...group, ...town } : group)),
          ...present.map((fields) => ({ group_id: number, display_name: 'Город', ...fields })),
        ],
      }),
      garage: [{ target_group: name }, { target_group: name }],
    },
  });
  rememberCommunityNumber(name, number);
  const getEntries = async () =>
    (await account.request<Settings>('GET', '/settings')).groups.filter(({ group_id }) =>
      [name, number].includes(group_id),
    );
  const getTargets = async () => (await account.garage()).map(({ target_group }) => target_group);
  return { account, getEntries, getTargets };
}

test('a move that was cut off never greets twice, and is finished with what was typed', async () => {
  const { account, getEntries, getTargets } = await start();
  const guard = accountDraftStore('guard');
  await storeDraft(guard, { id: name, media: { uploads: [] } });
  messageDrafts.change(draftKey({ groupId: name, peerId: 5 }), { text: 'В субботу' });
  await account.fault({ method: 'GET', path: '/garage', status: 400 });
  await expect(storeByNumber(queryClient, name, number)).rejects.toThrow();
  expect((await getEntries()).map(({ birthday }) => birthday.enabled)).toEqual([true, false]);

  const { result } = await renderSignedIn(() => {
    useUnfinishedMove();
    return messageDrafts.useDraft(draftKey({ groupId: number, peerId: 5 }));
  });
  await waitFor(() => expect(result.current.text).toBe('В субботу'));
  expect(await getEntries()).toMatchObject([{ group_id: number, birthday: { enabled: true } }]);
  expect(await getTargets()).toEqual([number, number]);
  await waitFor(async () => expect(await readDraft(guard, number)).toBeTruthy());
});

test('of a community that was added twice no bot is lost', async () => {
  const other = { ...demoBot(), greeting: 'Другой бот' };
  const { getEntries } = await start({ bot: other });
  await expect(storeByNumber(queryClient, name, number)).rejects.toThrow('добавлено дважды');
  expect(await getEntries()).toMatchObject([{ bot: demoBot() }, { bot: other }]);
});

test('the posts of a community that was added again follow after the next start, though one is refused', async () => {
  const { account, getTargets } = await start();
  await account.request('POST', '/settings', { groups });
  await account.fault({ method: 'PATCH', path: '/garage/*', status: 422 });
  await renderSignedIn(useReaddressing);
  await waitFor(async () =>
    expect(await account.request('GET', '/settings')).toMatchObject({
      tg_forward_groups: [number],
    }),
  );
  expect((await getTargets()).toSorted()).toEqual([number, name]);
});

test('the phone’s copy of the settings gives nothing back to the old name of a community', async () => {
  const account = await signInTestAccount(service.url, {
    data: {
      ...connectedAccount({ tg_forward_groups: [number], groups }),
      garage: [{ target_group: number }],
    },
  });
  rememberCommunityNumber(name, number);
  const copy = groups.map((group) =>
    group.group_id === number ? { ...group, group_id: name } : group,
  );
  queryClient.setQueryData(['settings'], { groups: copy }, { updatedAt: 1 });
  await renderSignedIn(useReaddressing);
  await reloadSettings(queryClient);
  const getMoved = () => testDevice.plain.get(accountStorageKey('@readdressed'));
  await waitFor(() => expect(getMoved()).toContain(`${number},${number}`));
  const [post] = await account.garage();
  const writes = [account.log('PATCH', `/garage/${post?.id}`), account.log('POST', '/settings')];
  expect((await Promise.all(writes)).flat()).toEqual([]);
});
