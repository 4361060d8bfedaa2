import { Alert } from 'react-native';
import { getSessionCache } from '@/core/cache/sessionCache';
import { personalGarageApi } from '@/garage/data/api/personalGarageApi';
import { generateUuidv7 } from '@/records/idsAndTimes';
import { garageItem } from '@/testing/testGarage';
import { signInTestAccount } from '@/testing/testSignIn';
import { testService } from '../../../../service/testing/testService';
import { createSeriesOnce } from './createSeriesOnce';

const service = testService();
const DAY_MS = 24 * 60 * 60_000;
/** "05.01.2027", so many days from now. */
const day = (count: number) =>
  new Date(Date.now() + count * DAY_MS).toISOString().slice(0, 10).split('-').reverse().join('.');

test.each([undefined, 'reply'] as const)(
  'a series beyond a change of clocks keeps its hour (lost: %s)',
  async (lost) => {
    const post = { id: generateUuidv7(), ...garageItem('Афиша') };
    // The post has been a series before, whose times are right.
    const earlier = {
      ...post,
      id: generateUuidv7(),
      parent_id: post.id,
      status: 'scheduled',
      scheduled_at: new Date(Date.now() + 6 * DAY_MS).toISOString(),
    };
    const data = { garage: [post, earlier] };
    const account = await signInTestAccount(service.url, { data });
    const root = (await account.garage()).find(({ id }) => id === post.id);
    const change = Date.now() + 3 * DAY_MS;
    jest.spyOn(Date.prototype, 'getTimezoneOffset').mockImplementation(function (this: Date) {
      return this.getTime() < change ? 240 : 300;
    });
    if (lost) await account.fault({ method: 'POST', path: '/garage/schedule', lost });

    const schedule_text = `${day(1)} в 12:00\n${day(5)} в 12:00`;
    const schedule = { garage_item_id: root?.id ?? '', schedule_text } as never;
    const api = personalGarageApi(getSessionCache().queryClient);
    const saved = await createSeriesOnce(api, schedule, { edit_rev: root?.edit_rev });

    const all = await account.garage();
    const posts = all.filter(({ id }) => id !== earlier.id);
    const untouched = all.find(({ id }) => id === earlier.id);
    expect(untouched?.scheduled_at).toBe(earlier.scheduled_at);
    expect(posts.map(({ scheduled_at }) => scheduled_at?.slice(11, 16)).sort()).toEqual([
      '16:00',
      '17:00',
    ]);
    expect(saved).toMatchObject({ edit_rev: posts.find(({ id }) => id === root?.id)?.edit_rev });
  },
);

test('tells when posts of an ad would come after the end of its placement', async () => {
  const alert = jest.spyOn(Alert, 'alert').mockImplementation();
  const ad = { ...garageItem('Посуда'), id: generateUuidv7(), is_ad: true };
  const ord_delete_at = new Date(Date.now() + 3 * DAY_MS).toISOString();
  await signInTestAccount(service.url, { data: { garage: [{ ...ad, ord_delete_at }] } });
  const api = personalGarageApi(getSessionCache().queryClient);
  const create = (schedule_text: string) =>
    createSeriesOnce(api, { garage_item_id: ad.id, schedule_text, is_ad: true } as never, {});
  await create(`${day(1)} в 12:00`);
  expect(alert).not.toHaveBeenCalled();
  await create(`${day(1)} в 12:00\n${day(5)} в 12:00`);
  expect(alert).toHaveBeenCalledTimes(1);
});

test('tells when a post that had a time gets another one', async () => {
  const alert = jest.spyOn(Alert, 'alert').mockImplementation();
  const post = { ...garageItem('Афиша'), id: generateUuidv7() };
  await signInTestAccount(service.url, { data: { garage: [post] } });
  const api = personalGarageApi(getSessionCache().queryClient);
  const create = (schedule_text: string, scheduled_at?: string | null) =>
    createSeriesOnce(api, { garage_item_id: post.id, schedule_text } as never, { scheduled_at });
  const first = await create(`${day(2)} в 12:00`);
  expect(alert.mock.lastCall?.[0]).not.toBe('Время поста изменилось');
  await create(`${day(4)} в 12:00`, first?.scheduled_at);
  expect(alert.mock.lastCall?.[0]).toBe('Время поста изменилось');
});
