/*
 * Builds the client of a garage and puts one layer of reply checks over it. The scope decides
 * which client lies underneath; the layer calls it, then passes the raw reply through a reader
 * before a caller sees it. Because both kinds go through the same layer, the clients themselves
 * can return what the service sent. Failures of the underlying call pass through unchanged.
 */
import type { QueryClient } from '@tanstack/react-query';
import { validateListReply, validatePageReply, validateReply } from '@/core/api/validateReply';
import { getSessionCache } from '@/core/cache/sessionCache';
import { type GarageScope, PERSONAL_SCOPE } from '@/garage/data/scope/garageScope';
import { readGarageItem } from '@/records/posts/garageItemReader';
import {
  readStory,
  readStoryPreview,
  readStoryResult,
  readStoryViewer,
} from '@/records/posts/storyReader';
import type { GarageApi } from './GarageApi';
import { personalGarageApi } from './personalGarageApi';
import {
  readBatchResult,
  readCategory,
  readMarketPhoto,
  readNeighbors,
  readProduct,
  readQueuedPost,
  readSchedulePreview,
  readTrashItem,
  readVkObject,
} from './replyReaders';
import { sharedGarageApi } from './sharedGarageApi';

/** The bare client of a garage. Screens take `useGarageApi`, which adds the access checks of a team's. */
export function createGarageApi(
  scope: GarageScope = PERSONAL_SCOPE,
  cache: QueryClient = getSessionCache().queryClient,
): GarageApi {
  // The cache goes to the personal client alone, which reads posts and settings from it.
  return withValidatedReplies(
    scope.kind === 'personal' ? personalGarageApi(cache) : sharedGarageApi(scope),
  );
}

/** Validates the replies of a garage, one's own or a team's, in one place. */
function withValidatedReplies(api: GarageApi): GarageApi {
  // Takes the promise rather than its value, so the methods below can hand over a call as it is.
  const item = async (reply: Promise<unknown>) => validateReply(await reply, readGarageItem);
  // The spread comes first so that the checked methods replace the raw ones. Methods not named
  // below, such as `remove`, `restore` or `profile`, pass through without a check: a new method
  // with a reply worth checking has to be added here.
  return {
    ...api,
    // Both a missing offset and 0 mean the first page; an offset of 50 does not.
    list: async (offset, ...rest) =>
      validatePageReply(await api.list(offset, ...rest), readGarageItem, { isFirstPage: !offset }),
    // The reader is called directly, because finding nothing is a normal answer here and has to
    // stay `undefined`.
    get: async (id) => readGarageItem(await api.get(id)),
    getFresh: (id) => item(api.getFresh(id)),
    // The personal `create` calls its own `add` beneath this layer, so the new item is checked
    // once, here.
    create: (input) => item(api.create(input)),
    add: (body) => item(api.add(body)),
    patch: (...args) => item(api.patch(...args)),
    sendNow: (...args) => item(api.sendNow(...args)),
    retry: (...args) => item(api.retry(...args)),
    batchRemove: async (...args) => validateReply(await api.batchRemove(...args), readBatchResult),
    scheduleValidate: async (body) =>
      validateReply(await api.scheduleValidate(body), readSchedulePreview),
    // The list and the root are checked apart. A missing root is legitimate and stays `undefined`,
    // so it goes through the bare reader, as in `get`.
    schedule: async (...args) => {
      const { items, root } = await api.schedule(...args);
      return { items: validateListReply(items, readGarageItem), root: readGarageItem(root) };
    },
    neighbors: async (params) => validateReply(await api.neighbors(params), readNeighbors),
    trash: async () => validateListReply(await api.trash(), readTrashItem),
    createPoll: async (body) => validateReply(await api.createPoll(body), readVkObject),
    // The reply is read as a page, but callers get just its items.
    marketCategories: async () =>
      validatePageReply(await api.marketCategories(), readCategory).items,
    marketUploadPhoto: async (...args) =>
      validateReply(await api.marketUploadPhoto(...args), readMarketPhoto),
    marketCreate: async (body) => validateReply(await api.marketCreate(body), readProduct),
    storyPreview: async (body) => validateReply(await api.storyPreview(body), readStoryPreview),
    storyUpload: async (body) => validateReply(await api.storyUpload(body), readStoryResult),
    stories: async (...args) => validateListReply(await api.stories(...args), readStory),
    storyViewers: async (id) => validateListReply(await api.storyViewers(id), readStoryViewer),
    postponed: async () => validateListReply(await api.postponed(), readQueuedPost),
  };
}
