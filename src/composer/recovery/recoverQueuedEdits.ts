import type { FormDraft } from '@/drafts/createPersistedForm';
import {
  accountDraftStore,
  type DraftStore,
  deleteDraft,
  moveDrafts,
  readDrafts,
} from '@/drafts/draftStore';
import type { GarageApi } from '@/garage/data/api/GarageApi';
import { personalDraftStore } from '@/garage/data/scopeDraftStore';
import { findStateAfterQueue } from '@/garage/data/vkQueue/findStateAfterQueue';
import { fetchSuggested } from '@/garage/data/vkQueue/vkQueue';
import { runSerially } from '@/platform/store/runSerially';
import { generateUuidv7 } from '@/records/idsAndTimes';
import { type QueuedVkPost, vkPostId } from '@/records/posts/vkQueue';
import { newDraft } from '../draft/composerDraft';
import type { CreativityDraftBackup } from './draftBackups';
import { tellRecovered } from './tellRecovered';

type Api = Pick<GarageApi, 'list' | 'postponed'>;
type Edits = FormDraft<Pick<QueuedVkPost, 'text' | 'attachments'>, object>;

/**
 * Edits of a post that has left VK's queue while the app was closed, most often because VK has published it, become the
 * draft of a new post, which the user can open with `onOpen`.
 */
export function recoverQueuedEdits(api: Api, onOpen: () => void): Promise<void> {
  const draftStore = accountDraftStore('vk_post');
  const newPosts = personalDraftStore();
  return runSerially(`${draftStore.key} rescue`, () => recover(draftStore, newPosts, api, onOpen));
}

async function recover(
  draftStore: DraftStore,
  newPosts: DraftStore,
  { list, postponed }: Api,
  onOpen: () => void,
) {
  const all = (await readDrafts(draftStore)) as Edits[];
  if (all.length === 0) return;
  const queued = [...(await fetchSuggested()), ...(await postponed())].map(vkPostId);
  const { items } = await list();
  const lost: string[] = [];
  for (const { id, fields } of all.filter((edits) => !queued.includes(edits.id))) {
    const { text = '', attachments = [] } = fields ?? {};
    const [owner_id = 0, vk_id = 0] = id.split('_').map(Number);
    const post = { owner_id, vk_id, text, attachments, date: null };
    // The app may have been killed before the reply to a move or to a save.
    const isMoved = items.some((item) => item.origin_vk_ref === id && item.post_text === text);
    const hasContent = text.trim() !== '' || attachments.length > 0;
    if (hasContent && !isMoved && (await findStateAfterQueue(post, postponed)) === 'deleted') {
      lost.push(id);
    } else await deleteDraft(draftStore, id);
  }
  if (lost.length === 0) return;
  await moveDrafts(draftStore, newPosts, (edits) =>
    lost.includes(edits.id) ? toDraft(edits) : undefined,
  );
  const notice = 'Отложенного поста уже нет, правки стали черновиком';
  tellRecovered(
    lost.map(() => notice),
    onOpen,
  );
}

const toDraft = ({ id, fields, media }: Edits): CreativityDraftBackup => ({
  ...newDraft(),
  id: generateUuidv7(),
  text: fields?.text ?? '',
  attachments: fields?.attachments ?? [],
  targetGroup: String(-Number.parseInt(id, 10)),
  media,
});
