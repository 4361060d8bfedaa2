import { type AxiosRequestConfig, isAxiosError } from 'axios';
import { api } from '@/core/api/api';
import { isForUsers } from '@/core/errors/errorTexts';
import { appendFile, type FormFile } from '@/platform/files/formFile';
import { withIdleTimeout } from '@/post/media/withIdleTimeout';

export type FeedbackCategory = 'bug' | 'feature' | 'question';

export type Feedback = {
  message: string;
  category: FeedbackCategory;
  screenshotUri: string | null;
};

export async function submitFeedback({ message, category, screenshotUri }: Feedback) {
  const form = new FormData();
  form.append('message', message);
  form.append('category', category);
  if (screenshotUri) await appendFile(form, 'screenshot', screenshotFile(screenshotUri));
  const send = (config: AxiosRequestConfig) => api.postForm('/feedback/submit', form, config);
  return (await withIdleTimeout(30_000, { _anyReply: true }, send)).data;
}

export function screenshotFile(uri: string): FormFile {
  const extension = /\.(\w+)$/.exec(uri)?.[1] ?? 'jpg';
  return {
    uri,
    name: `screenshot.${extension}`,
    type: extension === 'png' ? 'image/png' : 'image/jpeg',
  };
}

export function feedbackErrorText(error: unknown): string {
  const body = isAxiosError(error) ? error.response?.data : undefined;
  const reason = body?.detail ?? body?.error?.message;
  return isForUsers(reason) ? reason : 'Не удалось отправить. Проверьте связь и попробуйте ещё раз';
}
