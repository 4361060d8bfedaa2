/*
 * Uploads a photo in three steps: it asks VK for an upload address, posts the form there, and has
 * VK save the reply as a wall photo. The caller gets that photo's picture address and reference.
 * Documents and videos are rejected.
 */
import axios, { type AxiosRequestConfig } from 'axios';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { withIdleTimeout } from '@/post/media/withIdleTimeout';
import type { VkPhoto } from '@/records/vk/vk';
import { getBestPhotoUrl } from '@/vk/pictures';
import { getWallAttachmentRef } from '@/vk/wallAttachments';

type Upload = { photo: string; server: number; hash: string };

const rejectUpload = () => Promise.reject(new Error('Сюда можно добавить только фото'));

/** Uploads photos for a published post directly to VK. */
export function createWallPhotoApi(vk: VkProxyClient, group_id: number) {
  async function uploadPhoto(form: FormData, options: AxiosRequestConfig = {}) {
    const { signal } = options;
    // The same signal goes to both VK calls, so an abort reaches them as well.
    const vkOptions = { signal };
    const uploadServer = await vk.call<{ upload_url?: string } | null>(
      'photos.getWallUploadServer',
      { group_id },
      vkOptions,
    );
    if (!uploadServer?.upload_url) throw new Error('VK не вернул upload_url');
    // Plain axios instead of `api`, which would send our access token and headers to VK.
    const headers = { 'Content-Type': 'multipart/form-data' };
    // A constant keeps the type narrowed by the check above inside the callback below.
    const address = uploadServer.upload_url;
    // `headers` comes last and replaces any from `options`.
    const { data } = await withIdleTimeout(60_000, options, (config) =>
      axios.post<Upload>(address, form, { ...config, headers }),
    );
    const { photo, server, hash } = data ?? {};
    const savedPhotos = await vk.call<VkPhoto[] | null>(
      'photos.saveWallPhoto',
      { group_id, photo, server, hash },
      vkOptions,
    );
    const savedPhoto = savedPhotos?.[0];
    const vk_ref = savedPhoto && getWallAttachmentRef({ type: 'photo', photo: savedPhoto });
    // Covers a null reply, an empty list and a photo without a reference.
    if (!vk_ref) throw new Error('VK не вернул сохранённое фото');
    return { url: getBestPhotoUrl(savedPhoto), vk_ref };
  }

  return {
    formField: 'photo',
    uploadPhoto,
    uploadDoc: rejectUpload,
    uploadVideo: rejectUpload,
  };
}
