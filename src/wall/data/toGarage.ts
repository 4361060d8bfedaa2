import { isCancel } from 'axios';
import { create } from 'zustand';
import { api } from '@/core/service/api';
import { refusalStatus, replyOrLook } from '@/core/service/outcome';
import { subscribeAccountSession } from '@/core/session/accountSession';
import { createGarageApi } from '@/garage/data/createGarageApi';
import { GARAGE_PAGE_SIZE } from '@/garage/data/scope/garageScope';

/** What the service makes a post of the garage from. */
export type FoundPost = {
  text: string;
  attachments: { type: string; url: string }[];
  source_url: string;
  source_group_name: string;
};

type Saving = 'running' | 'unknown';

/** By the post's address: a second press must not make a second record, from whatever screen it comes. */
const useSavings = create<Record<string, Saving | undefined>>(() => ({}));
subscribeAccountSession(() => useSavings.setState({}, true));

export const useIsSaving = (source: string) => useSavings((all) => all[source] === 'running');

/** Whether the garage holds it and it has not gone out yet. */
async function isWaiting({ source_url, text }: FoundPost): Promise<boolean> {
  const garage = createGarageApi();
  for (let offset = 0; ; offset += GARAGE_PAGE_SIZE) {
    const { items, total } = await garage.list(offset);
    const isIt = items.some(
      (item) =>
        item.source_url === source_url && item.status !== 'sent' && (item.post_text ?? '') === text,
    );
    if (isIt) return true;
    if (items.length === 0 || offset + GARAGE_PAGE_SIZE >= total) return false;
  }
}

/** Puts a found post into the garage, once: after a lost reply the garage itself is asked. */
export async function saveToGarage(post: FoundPost): Promise<void> {
  const { source_url } = post;
  const before = useSavings.getState()[source_url];
  if (before === 'running') return;
  useSavings.setState({ [source_url]: 'running' });
  let after: Saving | undefined;
  try {
    if (before === 'unknown' && (await isWaiting(post))) return;
    const look = async () => (await isWaiting(post)) || undefined;
    await replyOrLook<unknown>(api.post('/garage/from-message', post), look);
  } catch (error) {
    const isRefused = refusalStatus(error) !== undefined && before !== 'unknown';
    after = isRefused || isCancel(error) ? undefined : 'unknown';
    throw error;
  } finally {
    useSavings.setState({ [source_url]: after });
  }
}
