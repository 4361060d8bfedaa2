import { type PollForm, toNewPoll } from '@/drafts/media/pollForm';
import type { UploadKind } from '@/drafts/media/unfinishedMedia';
import { appendFile } from '@/platform/files/formFile';
import type { PickedFile } from '@/platform/files/pickedFile';
import type { PostAttachment } from '@/records/posts/postFields';
import type { PostCommunity } from './CommunityApi';
import type { MediaApi, UploadedFile } from './MediaApi';
import type { MediaUpload } from './mediaState';
import { untilReached, type WaitingUpload } from './untilReached';

const fallbacks: Record<UploadKind, () => { name: string; type: string }> = {
  photo: () => ({ name: `photo_${Date.now()}.jpg`, type: 'image/jpeg' }),
  video: () => ({ name: `video_${Date.now()}.mp4`, type: 'video/mp4' }),
  doc: () => ({ name: 'document', type: 'application/octet-stream' }),
};

const operations = { photo: 'uploadPhoto', video: 'uploadVideo', doc: 'uploadDoc' } as const;

type Options = {
  signal: AbortSignal;
  /** From 0 to 1; undefined while the service can't be reached. */
  onProgress: (progress: number | undefined) => void;
};

type Services = { api: MediaApi; community?: PostCommunity };

/** Sends a picked file or a poll to the service and returns what it is in a post. */
export async function sendUpload(
  { api, community }: Services,
  upload: MediaUpload,
  { signal, onProgress }: Options,
): Promise<PostAttachment> {
  if (upload.kind === 'poll') return makePoll(upload.poll, community);
  const { kind, file } = upload;
  const { url, title, ext, vk_ref } = await sendFile(api, kind, file, {
    signal,
    onUploadProgress: ({ progress }) => onProgress(progress ?? 0),
    onWait: () => onProgress(undefined),
  });
  if (kind === 'photo') return { type: 'photo', url, ...(vk_ref && { vk_ref }) };
  const named = { type: kind, url, title: title ?? undefined };
  if (kind === 'doc') return { ...named, ext: ext ?? undefined };
  const duration = Math.round((file.durationMs ?? 0) / 1000);
  return duration > 0 ? { ...named, duration } : named;
}

/** Sends a picked file; the reply has its address. */
export async function sendFile(
  api: MediaApi,
  kind: UploadKind,
  { uri, name, mimeType }: PickedFile,
  options?: WaitingUpload,
): Promise<UploadedFile> {
  const fallback = fallbacks[kind]();
  const form = new FormData();
  await appendFile(form, api.formField ?? 'file', {
    uri,
    name: name || fallback.name,
    type: mimeType || fallback.type,
  });
  const reply = await untilReached((config) => api[operations[kind]](form, config), options);
  if (!reply.url) throw new Error('Файл не загрузился. Попробуйте ещё раз');
  return reply;
}

async function makePoll(form: PollForm, community?: PostCommunity): Promise<PostAttachment> {
  const poll = toNewPoll(form);
  if (!poll || !community?.groupId) throw new Error('Нет активной группы');
  const { vk_ref } = await community.api.createPoll({ group_id: community.groupId, ...poll });
  return { type: 'poll', vk_ref, title: poll.question, answers_count: poll.answers.length };
}
