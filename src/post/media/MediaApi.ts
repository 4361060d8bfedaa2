import type { AxiosRequestConfig } from 'axios';

export type UploadedFile = { url: string; title?: string | null; ext?: string | null };

type Upload = (form: FormData, options?: AxiosRequestConfig) => Promise<UploadedFile>;

/** The way by which an editor's files go up; whoever opens the media editor hands it over. */
export type MediaApi = { uploadPhoto: Upload; uploadDoc: Upload; uploadVideo: Upload };
