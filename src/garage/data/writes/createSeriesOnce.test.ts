import { Alert } from 'react-native';
import { getSessionCache } from '@/core/cache/sessionCache';
import { personalGarageApi } from '@/garage/data/api/personalGarageApi';
import { generateUuidv7 } from '@/records/idsAndTimes';
import type { GarageItem } from '@/records/posts/garage';
import { fastForward } from '@/testing/fastForward';
import { garageItem } from '@/testing/testGarage';
import { signInTestAccount } from '@/testing/testSignIn';
import { testService } from '../../../../service/testing/testService';
import { createSeriesOnce, validateSeries } from './createSeriesOnce';
import { finishSeries } from './seriesHours';

const service = testService();
const DAY_MS = 24 * 60 * 60_000;
/** "05.01.2027", so many days from now. */
const day = (count: number) =>
  new Date(Date.now() + count * DAY_MS).toISOString().slice(0, 10).split('-').reverse().join('.');

describe('a series beyond a change of clocks', () => {
  const post = { ...garageItem('Афиша'), id: generateUuidv7() };
  // The post has been a series before, whose times are right.
  const earlier = {
    ...post,
    id: generateUuidv7(),
    parent_id: post.id,
    status: 'scheduled',
    scheduled_at: new Date(Date.now() + 6 * DAY_MS).toISOString(),
  };
  const change = Date.now() + 3 * DAY_MS;

  async function begin() {
    jest.spyOn(Date.prototype, 'getTimezoneOffset').mockImplementation(function (this: Date) {
      return this.getTime() < change ? 240 : 300;
    });
    const account = await signInTestAccount(service.url, { data: { garage: [post, earlier] } });
    const api = personalGarageApi(getSessionCache().queryClient);
    // More than one page of the garage.
    const schedule_text = `${day(1)} - ${day(60)} в 12:00`;
    const readAll = async () =>
      (await account.request<{ items: GarageItem[] }>('GET', '/garage?limit=100')).items;
    const readWrongHours = async () => {
      const posts = (await readAll()).filter(({ id }) => id !== earlier.id);
      expect(posts).toHaveLength(60);
      const isWrong = (time: string) =>
        time.slice(11, 16) !== (Date.parse(time) < change ? '16:00' : '17:00');
      return posts.map(({ scheduled_at }) => scheduled_at ?? '').filter(isWrong);
    };
    const create = (days = schedule_text) =>
      createSeriesOnce(api, { garage_item_id: post.id, schedule_text: days } as never, {});
    return { account, api, create, readAll, readWrongHours };
  }

  test.each([undefined, 'reply'] as const)('keeps its hour (lost: %s)', async (lost) => {
    const { account, create, readAll, readWrongHours } = await begin();
    if (lost) await account.fault({ method: 'POST', path: '/garage/schedule', lost });
    const saved = await create();
    expect(await readWrongHours()).toEqual([]);
    const all = await readAll();
    expect(all.find(({ id }) => id === earlier.id)).toMatchObject({
      scheduled_at: earlier.scheduled_at,
    });
    expect(saved).toMatchObject({ edit_rev: all.find(({ id }) => id === post.id)?.edit_rev });
  });

  test('gets it later if the connection is lost between two posts, and only once', async () => {
    const { account, api, create, readWrongHours } = await begin();
    await account.fault({ method: 'PATCH', path: '/garage/*', skip: 9, lost: 'request' });
    await expect(create()).rejects.toThrow(/на час раньше или позже/);
    expect((await readWrongHours()).length).toBeGreaterThan(40);
    expect(await finishSeries(api)).toBe(true);
    expect(await readWrongHours()).toEqual([]);
    expect(await finishSeries(api)).toBe(false);
  });

  test('gets it before other days are requested, too', async () => {
    const { account, create, readWrongHours } = await begin();
    await account.fault({ path: '/garage/schedule', lost: 'reply', outage: 60_000 });
    await expect(fastForward(create())).rejects.toThrow(/Не удалось узнать/);
    await account.clearFaults();
    await create(`${day(70)} в 12:00`);
    expect(await readWrongHours()).toEqual([]);
  });
});

test.each([
  ['that winter', -1],
  ['the summer before', 1],
])('in the hour that the clocks skip a series of %s comes an hour later', async (_, autumn) => {
  const post = { ...garageItem('Афиша'), id: generateUuidv7() };
  const inDays = (count: number, time: string) =>
    `${day(count).split('.').reverse().join('-')}T${time}:00.000Z`;
  const [start, end] = [inDays(autumn, '00:00'), inDays(2, '07:00')];
  jest.spyOn(Date.prototype, 'getTimezoneOffset').mockImplementation(function (this: Date) {
    return this >= new Date(start) && this < new Date(end) ? 300 : 240;
  });
  const account = await signInTestAccount(service.url, { data: { garage: [post] } });
  const api = personalGarageApi(getSessionCache().queryClient);
  const schedule_text = `${day(1)} - ${day(3)} в 02:30`;
  await createSeriesOnce(api, { garage_item_id: post.id, schedule_text } as never, {});
  const times = (await account.garage()).map(({ scheduled_at }) => new Date(scheduled_at ?? ''));
  expect(times.map((time) => time.toISOString()).sort()).toEqual([
    inDays(1, '07:30'),
    inDays(2, '07:30'),
    inDays(3, '06:30'),
  ]);
});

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

test('a series of ads that goes on after the end of the placement is refused before it is created', async () => {
  await signInTestAccount(service.url, {});
  const ad = { is_ad: true, ord_delete_at: new Date(Date.now() + 3 * DAY_MS).toISOString() };
  const api = personalGarageApi(getSessionCache().queryClient);
  expect(await validateSeries(api, `${day(1)} в 12:00`, ad)).toMatchObject({ count: 1 });
  const tooLong = validateSeries(api, `${day(1)} в 12:00\n${day(5)} в 12:00`, ad);
  await expect(tooLong).rejects.toThrow('Размещение закончится раньше');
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
