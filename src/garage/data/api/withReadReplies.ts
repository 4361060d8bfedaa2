import { arrived, arrivedList, arrivedPage, arrivedSome } from '@/core/service/arrivals';
import { readGarageItem } from '@/records/posts/garageItemReader';
import {
  readStory,
  readStoryPreview,
  readStoryResult,
  readStoryViewer,
} from '@/records/posts/storyReader';
import type { GarageApi } from './GarageApi';
import {
  readBatchResult,
  readNeighbors,
  readQueuedPost,
  readSchedulePreview,
  readTrashItem,
} from './replies';

/** Every garage's records pass their shape here, once. */
export function withReadReplies(api: GarageApi): GarageApi {
  const item = async (reply: Promise<unknown>) => arrived(await reply, readGarageItem);
  return {
    ...api,
    list: async (...args) => arrivedPage(await api.list(...args), readGarageItem),
    get: async (id) => readGarageItem(await api.get(id)),
    getFresh: (id) => item(api.getFresh(id)),
    create: (input) => item(api.create(input)),
    add: (body) => item(api.add(body)),
    patch: (...args) => item(api.patch(...args)),
    sendNow: (...args) => item(api.sendNow(...args)),
    retry: (...args) => item(api.retry(...args)),
    batchRemove: async (...args) => arrived(await api.batchRemove(...args), readBatchResult),
    scheduleValidate: async (body) =>
      arrived(await api.scheduleValidate(body), readSchedulePreview),
    schedule: async (...args) => {
      const { items, root } = await api.schedule(...args);
      return { items: arrivedList(items, readGarageItem), root: readGarageItem(root) };
    },
    neighbors: async (params) => arrived(await api.neighbors(params), readNeighbors),
    trash: async () => arrivedSome(await api.trash(), readTrashItem),
    storyPreview: async (body) => arrived(await api.storyPreview(body), readStoryPreview),
    storyUpload: async (body) => arrived(await api.storyUpload(body), readStoryResult),
    stories: async (...args) => arrivedList(await api.stories(...args), readStory),
    storyViewers: async (id) => arrivedList(await api.storyViewers(id), readStoryViewer),
    postponed: async () => arrivedList(await api.postponed(), readQueuedPost),
  };
}
