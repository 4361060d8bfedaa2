import type { AxiosRequestConfig } from 'axios';
import { api } from '@/core/api/api';

export type UploadedFile = {
  url: string;
  title?: string | null;
  ext?: string | null;
  /** For a file that lies at VK. */
  vk_ref?: string;
};

type Upload<Reply = UploadedFile> = (
  form: FormData,
  options?: AxiosRequestConfig,
) => Promise<Reply>;

/** The way by which an editor's files go up; whoever opens the media editor hands it over. */
export type MediaApi = {
  uploadPhoto: Upload;
  uploadDoc: Upload;
  uploadVideo: Upload;
  /** The part of the form that holds the file: "file" without it. */
  formField?: string;
};

export const uploadTo =
  <Reply = UploadedFile>(path: string, timeout = 60_000): Upload<Reply> =>
  async (form, options) => {
    const headers = { 'Content-Type': 'multipart/form-data' };
    return (await api.post(path, form, { headers, timeout, ...options })).data;
  };

/** `root` is the path of a team's garage; without it the files are the account's own. */
export const mediaApi = (root = ''): MediaApi => ({
  uploadPhoto: uploadTo(`${root}/uploads`),
  uploadDoc: uploadTo(`${root}/uploads/document`, 120_000),
  uploadVideo: uploadTo(`${root}/uploads/video`, 300_000),
});
