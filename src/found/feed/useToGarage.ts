/*
 * Sends a found post to the garage through one parser and tells the outcome in a toast. A failure
 * of the save is caught here, so callers need not handle it.
 */
import { useQueryClient } from '@tanstack/react-query';
import { isCancel } from 'axios';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { api } from '@/core/service/api';
import { arrived } from '@/core/service/arrivals';
import { saveToGarage } from '@/found/toGarage';
import { GARAGE_KEY } from '@/garage/data/scope/garageScope';
import { recordReader } from '@/records/recordReader';
import { toast } from '@/ui/toast';
import { addressOf, type FoundPost } from './foundPosts';

/**
 * Both fields must be strings for the reply to count as an answer to this request.
 */
const readReply = recordReader<{ post_id: string; status: string }>(
  ({ post_id, status }) => typeof post_id === 'string' && typeof status === 'string',
  { post_id: '', status: '' },
);

/** Returns what puts a found post into the garage through a parser. */
export function useToGarage() {
  const client = useQueryClient();
  return async (post: FoundPost, parserId: string) => {
    // Photos are the one kind of attachment passed on; videos and other kinds stay behind.
    const body = {
      text: post.text,
      attachments: post.photos.map((url) => ({ type: 'photo', url })),
      source_url: addressOf(post),
      source_group_name: post.owner_name,
    };
    try {
      const isDone = await saveToGarage(body, async () =>
        arrived((await api.post(`/parsers/${parserId}/to-garage`, body)).data, readReply),
      );
      // A save that reports nothing done ends quietly, without a toast or a refetch.
      if (!isDone) return;
      // Not awaited, so the toast does not wait for the garage to load again.
      void client.invalidateQueries({ queryKey: GARAGE_KEY });
      toast.success('Пост добавлен в Гараж');
    } catch (error) {
      // A cancelled request is not a failure the user should hear about.
      if (!isCancel(error)) toast.error(extractErrorMessage(error));
    }
  };
}
