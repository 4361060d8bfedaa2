/*
 * The client of one's own garage. Reads and writes go to the service, with two exceptions that use
 * the query cache: looking up a single post, and checking the trash setting before a deletion.
 * Writes to one post may carry a revision, which lets the service refuse a change based on an old
 * copy. Replies are returned raw, to be checked by the layer that wraps this client.
 */
import type { QueryClient } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import { getLatestSettings } from '@/core/settings/settings';
import { getCachedItems } from '@/garage/data/garageList';
import { GARAGE_PAGE_SIZE, PERSONAL_SCOPE, scopeKey } from '@/garage/data/scope/garageScope';
import { PUBLISH_REQUEST_TIMEOUT, publishPost } from '@/garage/data/writes/publishPost';
import type { GarageApi } from './GarageApi';
import { garageMediaApi } from './garageMediaApi';

/**
 * Turns the text of a header into a boolean. Any other text, including the "undefined" of a
 * missing header, gives `undefined`, which keeps "not told" apart from "not trashed".
 */
const TRASHED: Record<string, boolean | undefined> = { true: true, false: false };

const NO_TRASH_TEXT =
  'Корзину отключили, и удалить можно только навсегда. Если согласны, удалите ещё раз';

/** Lets the service refuse the write with a 409 if the post has a newer revision. */
const ifRevision = (revision: number | undefined) => ({ params: { if_rev: revision } });

export function personalGarageApi(cache: QueryClient): GarageApi {
  const get = async (path: string, params?: object, signal?: AbortSignal) =>
    (await api.get(path, { params, signal })).data;
  const post = async (path: string, body?: unknown, config?: object) =>
    (await api.post(path, body, config)).data;
  // A publication can take long, and a late reply must not pass for a failed one.
  const publish = async (path: string, revision?: number) =>
    (await api.post(path, undefined, { ...ifRevision(revision), timeout: PUBLISH_REQUEST_TIMEOUT }))
      .data;

  /** If another device has switched the trash off, this deletion would be final, and nobody has agreed to that. */
  const assertTrash = async () => {
    // Throwing here stops the deletion before its request is sent. The text asks the user to
    // delete again, this time knowing that it is final.
    if (!(await getLatestSettings(cache, 0)).trash_enabled) throw new Error(NO_TRASH_TEXT);
  };

  // Held in a constant so that `create` can call `add` on it.
  const personal: GarageApi = {
    ...garageMediaApi(),
    scopeKey: scopeKey(PERSONAL_SCOPE),
    list: (offset = 0, signal) => get('/garage', { limit: GARAGE_PAGE_SIZE, offset }, signal),
    // No request is made: a post outside the cached list is reported as absent even if the service
    // has it.
    get: async (id) => getCachedItems(cache, PERSONAL_SCOPE)?.find((item) => item.id === id),
    getFresh: (id) => get(`/garage/${id}`),
    add: (body) => post('/garage', body),
    // The order is fixed: the garage entry needs the id of the created post. If publishing fails,
    // no entry is added.
    create: async (input) => {
      if (!input.post) throw new Error('Personal creation requires post and garage bodies');
      const created = await publishPost(input.post);
      // `post_id` stands after the spread, so it wins over one that came in `input.garage`.
      return personal.add({ ...input.garage, post_id: created.id });
    },
    createPost: (body) => publishPost(body),
    patch: async (id, changes, revision) =>
      (await api.patch(`/garage/${id}`, changes, ifRevision(revision))).data,
    remove: async (id, revision, hard) => {
      // A deletion the user already accepted as final needs no trash, so the check is skipped.
      if (!hard) await assertTrash();
      // `false` becomes `undefined`, which axios leaves out; `hard` is sent only when it is true.
      const params = { ...ifRevision(revision).params, hard: hard || undefined };
      const reply = await api.delete(`/garage/${id}`, { params });
      return { trashed: TRASHED[String(reply.headers['x-garage-trashed'])] };
    },
    clearBotAnswers: async (id) => {
      await api.delete(`/garage/${id}/bot-answers`);
    },
    purge: async (id) => {
      await api.delete(`/trash/garage/${id}`);
    },
    batchRemove: async (entries, hard) => {
      if (!hard) await assertTrash();
      // Entries of both forms are reduced to their ids, as this request takes nothing else.
      return post('/garage/batch-delete', {
        ids: entries.map((entry) => (typeof entry === 'string' ? entry : entry.id)),
      });
    },
    // Goes through `publish` for its long timeout, as does `retry`.
    sendNow: (id, revision) => publish(`/garage/${id}/send-now`, revision),
    retry: (id, revision) => publish(`/garage/${id}/retry`, revision),
    validateTimer: (body) => post('/garage/validate-timer', body),
    scheduleValidate: (body) => post('/garage/schedule/validate', body, { _isRead: true }),
    schedule: async (body, revision) => {
      // The reply is the bare list of posts. It is wrapped to fit the contract, and no `root` is
      // given.
      return { items: (await api.post('/garage/schedule', body, ifRevision(revision))).data };
    },
    neighbors: (params) => get('/garage/neighbors', params),
    trash: () => get('/trash'),
    restore: (id) => post(`/trash/restore/garage/${id}`),
    postponed: () => get('/vk/postponed'),
    profile: async () => undefined,
  };
  return personal;
}
