/*
 * The client of a team's garage for one community. Every path starts from a base made of the
 * workspace and community ids. Writes are stricter than in one's own garage: bodies are checked
 * against schemas, changes to existing posts need a revision, and both checks come before the
 * request. Operations that belong to the owner alone are rejected without asking the service.
 * Deletions in bulk are split into batches and their results joined.
 */
import { api } from '@/core/api/api';
import { validateReply } from '@/core/api/validateReply';
import { GARAGE_PAGE_SIZE, type SharedScope, scopeKey } from '@/garage/data/scope/garageScope';
import { endsSharedAccess } from '@/garage/data/team/sharedGarageRefusal';
import { PUBLISH_REQUEST_TIMEOUT } from '@/garage/data/writes/publishPost';
import {
  personalOnly,
  revisionConfig,
  SHARED_BATCH_MAX,
  SharedBatchDeleteSchema,
  SharedGarageCreateSchema,
  SharedGarageUpdateSchema,
  SharedScheduleRequestSchema,
  SharedScheduleValidateSchema,
  SharedTimerRequestSchema,
} from '@/records/posts/sharedGarage';
import type { BatchEntry, BatchResult, GarageApi } from './GarageApi';
import { garageMediaApi } from './garageMediaApi';
import { readBatchResult } from './replyReaders';
import { validateSharedBody } from './validateSharedBody';

/** The garage of one community of a team; its refusals come as they are. */
export function sharedGarageApi(scope: SharedScope): GarageApi {
  const { workspaceId, communityId } = scope;
  // The ids are encoded so that a special character in one cannot change the shape of the path.
  const base = `/shared-garage/${encodeURIComponent(workspaceId)}/${encodeURIComponent(communityId)}`;
  const get = async (path: string, params?: object, signal?: AbortSignal) =>
    (await api.get(base + path, { params, signal })).data;
  const post = async (path: string, body?: unknown, config?: object) =>
    (await api.post(base + path, body, config)).data;
  // `revisionConfig` throws on a missing revision. Since the function is `async`, the caller sees
  // a rejection, and nothing is sent.
  const publish = async (path: string, revision: unknown) =>
    // A publication can take long, and a late reply must not pass for a failed one.
    post(path, undefined, { ...revisionConfig(revision), timeout: PUBLISH_REQUEST_TIMEOUT });
  // Serves both `get` and `getFresh`: this client keeps no cache, so any read is fresh.
  const getItem = (id: string) => get(`/items/${id}`);

  return {
    ...garageMediaApi(base),
    scopeKey: scopeKey(scope),
    list: (offset = 0, signal) => get('/items', { limit: GARAGE_PAGE_SIZE, offset }, signal),
    get: getItem,
    getFresh: getItem,
    add: async () => personalOnly(),
    createPost: async () => personalOnly(),
    create: async (input) => {
      // Fields of `garage` win over fields of the same name in `post`. With neither given, the
      // input itself is the body.
      const body = input.post || input.garage ? { ...input.post, ...input.garage } : input;
      return post('/items', validateSharedBody(SharedGarageCreateSchema, body));
    },
    patch: async (id, changes, revision) => {
      // Computed before anything is sent, so a change without a revision stops here.
      const config = revisionConfig(revision);
      const body = validateSharedBody(SharedGarageUpdateSchema, changes);
      return (await api.patch(`${base}/items/${id}`, body, config)).data;
    },
    remove: async (id, revision, hard) => {
      // `personalOnly` throws, so the request below is not reached for a final deletion.
      if (hard) personalOnly();
      await api.delete(`${base}/items/${id}`, revisionConfig(revision));
      return undefined;
    },
    purge: async () => personalOnly(),
    batchRemove: async (entries) => {
      // `trashed_count` stays 0, because a team's garage counts deletions.
      const result: BatchResult = { trashed_count: 0, deleted_count: 0, skipped_ids: [] };
      // The batches go one after another, which keeps `skipped_ids` in the order of the entries.
      for (const body of batches(entries)) {
        // Checked here although the wrapping layer checks the total too: the parts are added and
        // spread at once, and a missing number would turn the sum into NaN.
        const part = validateReply(await post('/items/batch-delete', body), readBatchResult);
        result.deleted_count += part.deleted_count;
        result.skipped_ids.push(...part.skipped_ids);
      }
      return result;
    },
    sendNow: (id, revision) => publish(`/items/${id}/send-now`, revision),
    retry: (id, revision) => publish(`/items/${id}/retry`, revision),
    validateTimer: async (body) =>
      post('/validate-timer', validateSharedBody(SharedTimerRequestSchema, body)),
    scheduleValidate: async (body) =>
      post('/schedule/validate', validateSharedBody(SharedScheduleValidateSchema, body), {
        _isRead: true,
      }),
    schedule: async (body, revision) => {
      const config = revisionConfig(revision);
      // The series exists once this resolves. Whatever fails later must not look like a failure to
      // schedule.
      const items = await post(
        '/schedule',
        validateSharedBody(SharedScheduleRequestSchema, body),
        config,
      );
      try {
        // The scheduling reply does not bring the root, so it is read separately.
        return { items, root: await getItem(body.garage_item_id) };
      } catch (error) {
        // Lost access is the exception: it has to reach the code that reacts to it, even though
        // the series was made.
        if (endsSharedAccess(error)) throw error;
        // The series is made: a failure here would lead the user to make it again.
        return { items };
      }
    },
    // `group_id` is not passed on, as the path names the community. An empty `exclude_id` is left
    // out of the query.
    neighbors: ({ datetime, exclude_id }) =>
      get('/neighbors', { datetime, exclude_id: exclude_id || undefined }),
    trash: () => get('/trash'),
    restore: (id) => post(`/trash/${id}/restore`),
    postponed: () => get('/vk-postponed'),
    profile: () => get('/profile'),
  };
}

/** The bodies of a deletion, all checked before the first one is sent. */
function batches(entries: BatchEntry[]) {
  // A bare id carries no revision, and one such entry refuses the whole deletion.
  if (entries.some((entry) => typeof entry === 'string')) {
    throw new Error('Shared batch deletion requires revisions');
  }
  // With a maximum of 100, 151 entries give ceil(1.51) = 2 batches, and `slice` cuts the second
  // one short at 51. No entries give no batches, so nothing is sent and the result is all zeros.
  const count = Math.ceil(entries.length / SHARED_BATCH_MAX);
  // `Array.from` builds the whole list at once, so an invalid entry in the last batch throws
  // before the loop starts. A generator would check later batches after earlier ones were already
  // deleted.
  return Array.from({ length: count }, (_, index) =>
    validateSharedBody(SharedBatchDeleteSchema, {
      items: entries.slice(index * SHARED_BATCH_MAX, (index + 1) * SHARED_BATCH_MAX),
    }),
  );
}
