import type { QueryClient } from '@tanstack/react-query';
import { api } from '@/core/service/api';
import type { GarageApi } from './GarageApi';
import type { GarageListData } from './garageList';
import { garageMediaApi } from './garageMediaApi';
import { GARAGE_PAGE_SIZE, garageKey, PERSONAL_SCOPE } from './scope/garageScope';
import { PUBLISH_REQUEST_TIMEOUT, publishPost } from './writes/publishPost';

const TRASHED: Record<string, boolean | undefined> = { true: true, false: false };

export function personalGarageApi(cache: QueryClient): GarageApi {
  const get = async (path: string, params?: object) => (await api.get(path, { params })).data;
  const post = async (path: string, body?: unknown) => (await api.post(path, body)).data;
  // A publication can take long, and a late reply must not pass for a failed one.
  const publish = async (path: string) =>
    (await api.post(path, undefined, { timeout: PUBLISH_REQUEST_TIMEOUT })).data;

  const personal: GarageApi = {
    ...garageMediaApi(),
    list: async (offset = 0) => {
      const page = await get('/garage', { limit: GARAGE_PAGE_SIZE, offset });
      return Array.isArray(page) ? { items: page, total: page.length } : page;
    },
    get: async (id) => {
      const list = cache.getQueryData<GarageListData>(garageKey(PERSONAL_SCOPE));
      for (const page of list?.pages ?? []) {
        const item = page.items.find((candidate) => candidate.id === id);
        if (item) return item;
      }
      return undefined;
    },
    getFresh: (id) => get(`/garage/${id}`),
    add: (body) => post('/garage', body),
    create: async (input) => {
      if (!input.post) throw new Error('Personal creation requires post and garage bodies');
      const created = await publishPost(input.post);
      return personal.add({ ...input.garage, post_id: created.id });
    },
    createPost: (body) => publishPost(body),
    patch: async (id, changes, revision) => {
      const params = revision === undefined ? undefined : { if_rev: revision };
      return (await api.patch(`/garage/${id}`, changes, { params })).data;
    },
    remove: async (id, _revision, hard) => {
      const reply = await api.delete(`/garage/${id}`, {
        params: hard ? { hard: true } : undefined,
      });
      return { trashed: TRASHED[String(reply.headers['x-garage-trashed'])] };
    },
    clearBotAnswers: async (id) => {
      await api.delete(`/garage/${id}/bot-answers`);
    },
    purge: async (id) => {
      await api.delete(`/trash/garage/${id}`);
    },
    batchRemove: (entries) =>
      post('/garage/batch-delete', {
        ids: entries.map((entry) => (typeof entry === 'string' ? entry : entry.id)),
      }),
    sendNow: (id) => publish(`/garage/${id}/send-now`),
    retry: (id) => publish(`/garage/${id}/retry`),
    validateTimer: (body) => post('/garage/validate-timer', body),
    scheduleValidate: (body) => post('/garage/schedule/validate', body),
    schedule: async (body, revision) => {
      const config = { params: { if_rev: revision } };
      return { items: (await api.post('/garage/schedule', body, config)).data };
    },
    neighbors: (params) => get('/garage/neighbors', params),
    trash: () => get('/trash'),
    restore: (id) => post(`/trash/restore/garage/${id}`),
    postponed: () => get('/vk/postponed'),
    profile: async () => undefined,
  };
  return personal;
}
