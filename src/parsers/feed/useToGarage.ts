/*
 * Saves a found post to the garage through a parser's endpoint and tells the result in a toast.
 * The reply is accepted only with a string `post_id` and a string `status`. Keys of saved posts
 * gather in component state, so they last only while the component that uses the hook stays
 * mounted.
 */
import { useQueryClient } from '@tanstack/react-query';
import { isCancel } from 'axios';
import { useState } from 'react';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { api } from '@/core/service/api';
import { arrived } from '@/core/service/arrivals';
import { GARAGE_KEY } from '@/garage/data/scope/garageScope';
import { recordReader } from '@/records/recordReader';
import { toast } from '@/ui/toast';
import { saveToGarage } from '@/wall/data/toGarage';
import { addressOf, type FoundPost, foundKey } from './foundPosts';

const readReply = recordReader<{ post_id: string; status: string }>(
  ({ post_id, status }) => typeof post_id === 'string' && typeof status === 'string',
  { post_id: '', status: '' },
);

/** Puts found posts into the garage through a parser; it remembers which ones are there. */
export function useToGarage() {
  const client = useQueryClient();
  const [saved, setSaved] = useState<readonly string[]>([]);

  async function toGarage(post: FoundPost, parserId: string) {
    const body = {
      text: post.text,
      attachments: post.photos.map((url) => ({ type: 'photo', url })),
      source_url: addressOf(post),
      source_group_name: post.owner_name,
    };
    try {
      await saveToGarage(body, async () =>
        arrived((await api.post(`/parsers/${parserId}/to-garage`, body)).data, readReply),
      );
      // Reached only once the save has resolved, so a failed post stays unmarked. The updater form
      // appends to the latest list: two saves that overlap both keep their keys.
      setSaved((keys) => [...keys, foundKey(post)]);
      void client.invalidateQueries({ queryKey: GARAGE_KEY });
      toast.success('Пост добавлен в Гараж');
    } catch (error) {
      // A cancelled request ends without a toast. Nothing is rethrown, so the promise resolves
      // after a failure too, and callers learn of success only from `saved`.
      if (!isCancel(error)) toast.error(extractErrorMessage(error));
    }
  }
  return { saved, toGarage };
}
