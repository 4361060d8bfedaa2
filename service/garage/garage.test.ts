/*
 * Exercises posts, the garage and the trash over HTTP against one running test service, and the
 * schedule parser directly. Each HTTP test makes its own account, so what one publishes does not
 * show in another. Scheduled posts go out when the garage is read, so a call to `account.garage()`
 * is often the step that triggers the publication as well as the one that observes it.
 */
import axios from 'axios';
import type { Post } from '@/records/posts/posts';
import { TOWN } from '../demo/communities';
import { connectedAccount } from '../demo/connectedAccount';
import { passTime } from '../testing/passTime';
import { testAccount } from '../testing/testAccount';
import { testService } from '../testing/testService';
import { readSchedule } from './scheduleText';

const service = testService();

const group = String(TOWN);
const MINUTE = 60_000;

test('a publication sent again under its id makes no second post', async () => {
  const account = await testAccount(service.url, { data: connectedAccount() });
  const id = '01976a00-0000-7000-8000-000000000001';
  const post = {
    text: 'Салют в полночь',
    channels: [{ type: 'portal', target_id: group }],
    client_request_id: id,
  };
  const send = () =>
    axios.post<Post>(`${service.url}/api/v1/posts`, post, {
      headers: { Authorization: `Bearer ${account.accessToken}` },
    });
  // The request is carried out and just its reply gets lost, so the client sees a broken
  // connection although the post exists.
  await account.fault({ method: 'POST', path: '/posts', lost: 'reply' });
  await expect(send()).rejects.toThrow('socket hang up');

  // The client's own id is all it has left after the lost reply, so the lookup goes by that id.
  const known = await account.request<Post>('GET', `/posts/by-request/${id}`);
  // The second sending has to give back the first post, not an error and not a new one.
  expect((await send()).data).toEqual(known);
  const items = await account.garage();
  expect(items.map(({ status, post_text }) => [status, post_text])).toEqual([
    ['sent', 'Салют в полночь'],
  ]);
  // The garage keeps owner and post number joined by an underscore, while the post lists bare
  // numbers: from `-7_42` this takes 42.
  expect(known.vk_post_ids).toEqual([Number(items[0]?.vk_post_id?.split('_')[1])]);
});

test('posts go out with the source line written for them, by default with that of the settings', async () => {
  const account = await testAccount(service.url, { data: connectedAccount() });
  // The `null` case falls back on the template of the settings, which yields the line starting
  // with «Источник».
  for (const source_template of ['По данным музея', '', null]) {
    await account.request('POST', '/posts', {
      text: 'Выставка',
      channels: [
        { type: 'portal', target_id: group, include_source: true, post_immediately: true },
      ],
      source_url: 'https://example.com/museum',
      source_template,
    });
  }
  // The demo wall may hold other posts too, so the check below asks that these texts are present
  // and ignores order and extras.
  const published = (await account.wall(TOWN)).map(({ text }) => text);
  expect(published).toEqual(
    expect.arrayContaining([
      'Выставка\n\nПо данным музея',
      'Выставка',
      'Выставка\n\nИсточник: https://example.com/museum',
    ]),
  );
});

test('a change of an older revision is refused and changes nothing', async () => {
  const garage = [{ post_text: 'Черновик', target_group: group }];
  const account = await testAccount(service.url, { data: { ...connectedAccount(), garage } });
  const items = await account.garage();
  const path = `/garage/${items[0]?.id}`;
  // This edit raises the revision from 1 to 2, which makes the next write with `if_rev=1`
  // outdated.
  await account.request('PATCH', `${path}?if_rev=1`, { text: 'Первая правка' });

  const late = await axios.patch(
    `${service.url}/api/v1${path}?if_rev=1`,
    { text: 'Вторая' },
    {
      headers: { Authorization: `Bearer ${account.accessToken}` },
      // Without this axios would throw on the 409, and status and headers could not be compared.
      validateStatus: () => true,
    },
  );
  expect([late.status, late.headers['x-team-error'], late.headers['x-edit-rev']]).toEqual([
    409,
    'version_conflict',
    '2',
  ]);
  // The refused text must not have reached the item.
  expect(await account.request('GET', path)).toMatchObject({ post_text: 'Первая правка' });
});

test('a post whose time passed in the trash comes back without one, and does not go out', async () => {
  // Still a minute ahead, so that the reads before the deletion do not publish it.
  const soon = new Date(Date.now() + MINUTE).toISOString();
  const garage = [
    { post_text: 'Салют', target_group: group, status: 'scheduled', scheduled_at: soon },
  ];
  const account = await testAccount(service.url, { data: { ...connectedAccount(), garage } });
  const items = await account.garage();
  await account.request('DELETE', `/garage/${items[0]?.id}`);
  // Two minutes against a schedule of one: the time passes while the post lies in the trash.
  passTime(2 * MINUTE);
  await account.request('POST', `/trash/restore/garage/${items[0]?.id}`);
  const restored = await account.garage();
  expect(restored).toMatchObject([{ status: 'pending', scheduled_at: null }]);
});

test('a post that is due without a VK login waits for the next one', async () => {
  // Already a minute overdue, so a missing login is the one thing that holds it back.
  const scheduled_at = new Date(Date.now() - MINUTE).toISOString();
  const garage = [{ post_text: 'Салют', target_group: group, status: 'scheduled', scheduled_at }];
  const data = { ...connectedAccount({ vk_token: '' }), garage };
  const account = await testAccount(service.url, { data });
  expect(await account.garage()).toMatchObject([{ status: 'scheduled', scheduled_at }]);
  // Saving a token publishes nothing that this test looks at; the garage read after it finds the
  // overdue post and sends it.
  await account.request('POST', '/settings', { vk_token: 'new' });
  expect(await account.garage()).toMatchObject([{ status: 'sent' }]);
});

test('reads schedules as people write them', () => {
  // Fixes the year for dates without one and keeps the dates below in the future.
  jest.useFakeTimers({ now: new Date('2026-02-20T00:00:00Z') });
  // An offset of -180 means local time is three hours ahead of UTC, so 15:44 becomes 12:44Z.
  const read = (text: string) => readSchedule(text, -180);
  expect(read('26.02 в 15:44').dates).toEqual(['2026-02-26T12:44:00.000Z']);
  expect(read('01.03.26-31.03.26 в 10:00').count).toBe(31);
  // 7 March 2026 is a Saturday, so the first Friday is the 13th, and 16:44 local is 13:44Z.
  expect(read('от 7.03.26 каждый пт в 16:44 до 24.04.26').dates[0]).toBe(
    '2026-03-13T13:44:00.000Z',
  );
  // 1 August to 30 September is 61 days; every second one, counted from the first, makes 31.
  expect(read('от 1.08 каждые 2 дня в 12:00 до 30.09').count).toBe(31);
  expect(read('завтра').error).toBe('Не удалось понять строку «завтра»');
  jest.useRealTimers();
});
