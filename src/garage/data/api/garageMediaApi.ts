/*
 * Supplies the media half of a garage client, in a personal and a team variant. The presence of
 * `base` chooses between them. The team variant puts its path before every address and checks
 * request bodies against a schema, and leaves the group out of uploads and story lists since the
 * path fixes the community. Both variants unwrap the reply's data through the same two helpers,
 * except for uploads and story deletion.
 */
import { api } from '@/core/api/api';
import { PUBLISH_REQUEST_TIMEOUT } from '@/garage/data/writes/publishPost';
import { type MediaApi, mediaApi, uploadTo } from '@/post/media/MediaApi';
import {
  personalOnly,
  SharedMarketCreateSchema,
  SharedPollCreateSchema,
  SharedStoryPreviewSchema,
  SharedStoryUploadSchema,
} from '@/records/posts/sharedGarage';
import type { GarageMediaApi } from './GarageApi';
import { validateSharedBody } from './validateSharedBody';

/** Uploads, polls, market items and stories; `base` is a team garage's path, none for one's own. */
export const garageMediaApi = (base?: string): GarageMediaApi => ({
  ...mediaApi(base),
  ...(base === undefined ? personalMedia : sharedMedia(base)),
});

const get = async (path: string, params?: object) => (await api.get(path, { params })).data;
/**
 * Without a `timeout` the client's own default stays in force.
 */
const post = async (path: string, body: unknown, timeout?: number) =>
  (await api.post(path, body, { timeout })).data;

/**
 * What `mediaApi` does not already provide. Both variants have this type, so the compiler demands
 * any method added to the contract from each of them.
 */
type Media = Omit<GarageMediaApi, keyof MediaApi>;

const personalMedia: Media = {
  createPoll: (body) => post('/polls', body),
  marketCategories: () => get('/market/categories'),
  // The form goes out untouched; the community and the main-photo mark travel in the query. The
  // remaining options are for the uploader.
  marketUploadPhoto: (form, { groupId, isMain, ...options }) =>
    uploadTo<{ photo_id: number }>(
      `/market/upload-photo?group_id=${encodeURIComponent(groupId)}&is_main=${isMain}`,
    )(form, options),
  marketCreate: (body) => post('/market', body),
  storyPreview: (body) => post('/vk/story/preview', body),
  // Publishing a story can outlast an ordinary request, hence the longer limit.
  storyUpload: (body) => post('/vk/story/upload', body, PUBLISH_REQUEST_TIMEOUT),
  // axios leaves out parameters that are `undefined`, so a null or empty group sends no
  // `group_id`.
  stories: (groupId, days) => get('/vk/stories', { group_id: groupId || undefined, days }),
  storyViewers: (storyId) => get(`/vk/stories/${storyId}/viewers`),
  deleteStory: (storyId) => api.delete(`/vk/stories/${storyId}`),
};

const sharedMedia = (base: string): Media => ({
  // Marked `async`, like the others that check a body, so that a failed check arrives as a
  // rejected promise and not as an exception at the call.
  createPoll: async (body) =>
    post(`${base}/polls`, validateSharedBody(SharedPollCreateSchema, body)),
  marketCategories: () => get(`${base}/market/categories`),
  // `groupId` is taken out of the options just to keep it from the uploader.
  marketUploadPhoto: (form, { groupId, isMain, ...options }) =>
    uploadTo<{ photo_id: number }>(`${base}/market/upload-photo?is_main=${isMain}`)(form, options),
  marketCreate: async (body) =>
    post(`${base}/market`, validateSharedBody(SharedMarketCreateSchema, body)),
  storyPreview: async (body) =>
    post(`${base}/story/preview`, validateSharedBody(SharedStoryPreviewSchema, body)),
  storyUpload: async (body) =>
    post(
      `${base}/story/upload`,
      validateSharedBody(SharedStoryUploadSchema, body),
      PUBLISH_REQUEST_TIMEOUT,
    ),
  stories: (_groupId, days) => get(`${base}/stories`, { days }),
  // `personalOnly` throws, and `async` turns that into a rejection, so the caller's usual error
  // handling works.
  storyViewers: async () => personalOnly(),
  deleteStory: (storyId) => api.delete(`${base}/stories/${storyId}`),
});
