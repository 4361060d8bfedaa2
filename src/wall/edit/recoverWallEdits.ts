import type { QueryClient } from '@tanstack/react-query';
import { newDraft } from '@/composer/draft/composerDraft';
import type { CreativityDraftBackup } from '@/composer/recovery/draftBackups';
import { tellRecovered } from '@/composer/recovery/tellRecovered';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { accountDraftStore, deleteDraft, moveDrafts, readDrafts } from '@/drafts/draftStore';
import { personalDraftStore } from '@/garage/data/scopeDraftStore';
import { runSerially } from '@/platform/store/runSerially';
import { generateUuidv7 } from '@/records/idsAndTimes';
import { isEditableWallAttachment } from '@/vk/wallAttachments';
import { isStillEditable } from '@/vk/wallPost';
import { fetchPostToEdit } from '../pinned/pinnedPost';
import { vkAttachmentsToLocal } from '../pinned/pinParts';
import { hasOwnContent, isSavedIn, type WallPostDraft } from './useWallPostForm';

/**
 * Edits of a published post that nobody can open any more, because it is too old or was deleted, become the draft of a
 * new post, which the user can open with `onOpen`.
 */
export function recoverWallEdits(
  cache: QueryClient,
  vk: VkProxyClient,
  onOpen: () => void,
): Promise<void> {
  const draftStore = accountDraftStore('wall_post');
  const newPosts = personalDraftStore();
  return runSerially(`${draftStore.key} rescue`, async () => {
    const lost: string[] = [];
    for (const draft of (await readDrafts(draftStore)) as WallPostDraft[]) {
      const { post } = draft.fields ?? {};
      if (!post) continue;
      // One that can't be loaded must not stand in the way of the others.
      const latest = await fetchPostToEdit(cache, vk, post).catch(() => null);
      if (latest === null || (latest && isStillEditable(latest.onWall))) continue;
      // The app may have been killed before the reply to a save.
      const isSaved = latest && isSavedIn(latest.typed, draft);
      if (isSaved || !hasOwnContent(draft)) await deleteDraft(draftStore, draft.id);
      else lost.push(draft.id);
    }
    if (lost.length === 0) return;
    await moveDrafts(draftStore, newPosts, (draft) =>
      lost.includes(draft.id) ? toDraft(draft) : undefined,
    );
    const notice = 'Пост на стене уже не изменить, правки стали черновиком';
    tellRecovered(
      lost.map(() => notice),
      onOpen,
    );
  });
}

function toDraft({ fields, media }: WallPostDraft): CreativityDraftBackup {
  const {
    post,
    text = '',
    attachments = [],
    source,
    isClosed = false,
    isAd = false,
  } = fields ?? {};
  const draft = newDraft();
  // Such as a poll: the editor of the published post only shows that it stays there.
  const others = post?.attachments.filter((each) => !isEditableWallAttachment(each)) ?? [];
  return {
    ...draft,
    id: generateUuidv7(),
    text,
    attachments: [...attachments, ...vkAttachmentsToLocal(others)],
    targetGroup: post?.group_id ?? null,
    editorOptions: {
      ...draft.editorOptions,
      close_comments: isClosed,
      // An ad must not lose its mark.
      is_ad: isAd,
      copyright: source ?? '',
      copyrightEnabled: Boolean(source),
    },
    media,
  };
}
