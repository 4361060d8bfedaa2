import { api } from '@/core/api/api';
import { validatePageReply, validateReply } from '@/core/api/validateReply';
import { PUBLISH_REQUEST_TIMEOUT } from '@/garage/data/writes/publishPost';
import { mediaApi, uploadTo } from '@/post/media/MediaApi';
import {
  personalOnly,
  SharedMarketCreateSchema,
  SharedPollCreateSchema,
  SharedStoryPreviewSchema,
  SharedStoryUploadSchema,
} from '@/records/posts/sharedGarage';
import type { GarageMediaApi } from './GarageApi';
import { readCategory, readMarketPhoto, readProduct, readVkObject } from './replyReaders';
import { validateSharedBody } from './validateSharedBody';

/** Uploads, polls, market items and stories; `base` is a team garage's path, none for one's own. */
export function garageMediaApi(base?: string): GarageMediaApi {
  const shared = base !== undefined;
  const root = base ?? '';
  const post = async (path: string, body: unknown, timeout?: number) =>
    (await api.post(path, body, { timeout })).data;
  return {
    ...mediaApi(base),
    createPoll: async (body) =>
      validateReply(
        await post(
          `${root}/polls`,
          shared ? validateSharedBody(SharedPollCreateSchema, body) : body,
        ),
        readVkObject,
      ),
    marketCategories: async () =>
      validatePageReply((await api.get(`${root}/market/categories`)).data, readCategory).items,
    marketUploadPhoto: async (form, { groupId, isMain, ...options }) => {
      const group = shared ? '' : `group_id=${encodeURIComponent(groupId)}&`;
      const upload = uploadTo<unknown>(`${root}/market/upload-photo?${group}is_main=${isMain}`);
      return validateReply(await upload(form, options), readMarketPhoto);
    },
    marketCreate: async (body) =>
      validateReply(
        await post(
          `${root}/market`,
          shared ? validateSharedBody(SharedMarketCreateSchema, body) : body,
        ),
        readProduct,
      ),
    storyPreview: async (body) =>
      shared
        ? post(`${root}/story/preview`, validateSharedBody(SharedStoryPreviewSchema, body))
        : post('/vk/story/preview', body),
    storyUpload: async (body) =>
      post(
        shared ? `${root}/story/upload` : '/vk/story/upload',
        shared ? validateSharedBody(SharedStoryUploadSchema, body) : body,
        PUBLISH_REQUEST_TIMEOUT,
      ),
    stories: async (groupId, days) =>
      shared
        ? (await api.get(`${root}/stories`, { params: { days } })).data
        : (await api.get('/vk/stories', { params: { group_id: groupId || undefined, days } })).data,
    storyViewers: async (storyId) =>
      shared ? personalOnly() : (await api.get(`/vk/stories/${storyId}/viewers`)).data,
    deleteStory: async (storyId) =>
      (await api.delete(shared ? `${root}/stories/${storyId}` : `/vk/stories/${storyId}`)).data,
  };
}
