import axios, { type AxiosRequestConfig } from 'axios';
import type { VkProxyClient } from '@/core/api/vkProxy';
import type { VkPhoto } from '@/records/vk/vk';
import { getBestPhotoUrl } from '@/vk/pictures';

type Upload = { photo: string; server: number; hash: string };

const onlyPhotos = () => Promise.reject(new Error('Сюда можно добавить только фото'));

/** Photos for posts on a community's wall, saved at VK itself, one after another. */
export function wallPhotoApi(vk: VkProxyClient, group_id: number) {
  let last: Promise<unknown> = Promise.resolve();

  async function upload(form: FormData, options: AxiosRequestConfig = {}) {
    const { signal } = options;
    const asked = { signal };
    const place = await vk.call<{ upload_url?: string } | null>(
      'photos.getWallUploadServer',
      { group_id },
      asked,
    );
    if (!place?.upload_url) throw new Error('VK не вернул upload_url');
    // Not by the service's client: VK must see neither the sign-in nor the app's own headers.
    const headers = { 'Content-Type': 'multipart/form-data' };
    const { data } = await axios.post<Upload>(place.upload_url, form, {
      timeout: 60_000,
      ...options,
      headers,
    });
    const { photo, server, hash } = data ?? {};
    const saved = await vk.call<VkPhoto[] | null>(
      'photos.saveWallPhoto',
      { group_id, photo, server, hash },
      asked,
    );
    const made = saved?.[0];
    if (!made) throw new Error('VK не вернул сохранённое фото');
    return { url: getBestPhotoUrl(made), vk_ref: `photo${made.owner_id}_${made.id}` };
  }

  return {
    formField: 'photo',
    uploadPhoto(form: FormData, options?: AxiosRequestConfig) {
      const mine = last.then(() => upload(form, options));
      last = mine.catch(() => {});
      return mine;
    },
    uploadDoc: onlyPhotos,
    uploadVideo: onlyPhotos,
  };
}
