import type { AxiosRequestConfig } from 'axios';
import { api } from '@/core/api/api';
import { withIdleTimeout } from './withIdleTimeout';

export type UploadedFile = {
  url: string;
  title?: string | null;
  ext?: string | null;
  /** VK's reference, if the file was uploaded to VK. */
  vk_ref?: string;
};

type Upload<Reply = UploadedFile> = (
  form: FormData,
  options?: AxiosRequestConfig,
) => Promise<Reply>;

/** Where the `MediaEditor` uploads its files. */
export type MediaApi = {
  uploadPhoto: Upload;
  uploadDoc: Upload;
  uploadVideo: Upload;
  /** The name of the form field for the file; by default "file". */
  formField?: string;
};

export const uploadTo =
  <Reply = UploadedFile>(path: string, timeout = 60_000): Upload<Reply> =>
  async (form, options = {}) => {
    const headers = { 'Content-Type': 'multipart/form-data' };
    const send = (config: AxiosRequestConfig) => api.post(path, form, { headers, ...config });
    return (await withIdleTimeout(timeout, options, send)).data;
  };

/** `root`: the path of a team's garage; by default the files are the account's own. */
export const mediaApi = (root = ''): MediaApi => ({
  uploadPhoto: uploadTo(`${root}/uploads`),
  uploadDoc: uploadTo(`${root}/uploads/document`, 120_000),
  uploadVideo: uploadTo(`${root}/uploads/video`, 300_000),
});
