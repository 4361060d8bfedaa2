import { useQueryClient } from '@tanstack/react-query';
import { isCancel } from 'axios';
import { useState } from 'react';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { isOutcomeUnknown } from '@/core/api/writeOutcome';
import { useActiveGroup } from '@/core/community/activeGroup';
import { tellError } from '@/core/errors/tellError';
import { isDeepEqual } from '@/core/isDeepEqual';
import { toast } from '@/core/toast';
import { publishOnce } from '@/garage/data/writes/publishOnce';
import { findPublication } from '@/garage/data/writes/publishPost';
import { useCreatePost } from '@/garage/data/writes/useCreatePost';
import { refetchWalls } from '@/post/lastPost/refetchWalls';
import { postProblem } from '@/post/postProblem';
import type { PostCreate } from '@/records/posts/posts';
import { confirmDeletion } from '@/ui/confirmDeletion';
import { mergeChanges } from '@/ui/form/mergeChanges';
import { showConfirm } from '@/ui/showConfirm';
import type { CommunityPost } from '../data/communityPost';
import { POST_GONE_TEXT, writePost } from '../data/postWrites';
import { fetchPost } from '../data/wallPosts';
import { createConflictQuestion } from '../edit/mergeWallEdits';
import { getPostContent } from './confirmPostDeletion';
import { mergePinEdits } from './mergePinEdits';
import {
  deletePinnedConfig,
  fetchPinnedConfig,
  type PinnedPostConfig,
  savePinnedConfig,
} from './pinnedConfig';
import {
  createPostStub,
  getLostParts,
  joinAttachmentRefs,
  type Pinned,
  pinnedEditorText,
  refetchPinned,
  vkAttachmentsToLocal,
} from './pinnedPost';
import { createAddedPartsQuestion } from './pinQuestions';
import { publishPinned, tryToDelete } from './publishPinned';
import { removePinRecords } from './removePinRecords';
import type { PinAttempt, PinFields, PinForm } from './usePinForm';

export type Cycles = { republish_cycle_minutes: number; interval_minutes: number };

const toCycles = (config: PinnedPostConfig): Cycles => ({
  republish_cycle_minutes: config.republish_cycle_minutes || 0,
  interval_minutes: config.interval_minutes || 5,
});

const FAILED = {
  replace: 'Закреп не обновлён',
  delete: 'Закреп не удалён',
  cycles: 'Авто-обновление прежнее',
};

type Options = { vk: VkProxyClient; groupId: string; loaded: Pinned; form: PinForm };

/** Replaces or deletes a community's pinned post and changes its renewal, one write at a time. */
export function usePinWrites({ vk, groupId, loaded, form }: Options) {
  const cache = useQueryClient();
  const { mutateAsync: createPost } = useCreatePost();
  const { nameIfElsewhere } = useActiveGroup();
  const [pinned, setPinned] = useState(loaded);
  /** What the user has chosen and the server doesn't have yet; all else is as it is there. */
  const [chosen, setChosen] = useState<Partial<Cycles>>({});
  const [busy, setBusy] = useState<keyof typeof FAILED | null>(null);

  async function run(what: keyof typeof FAILED, act: () => Promise<void>) {
    if (busy) return;
    setBusy(what);
    try {
      await act();
    } catch (error) {
      tellError(error, FAILED[what]);
    } finally {
      setBusy(null);
    }
  }
  const refetch = () => refetchWalls(cache);

  /** Tells the server to renew the post with this id, as it does by `before` and the user has `wanted`. */
  async function saveRenewal(
    id: number,
    text: string,
    before: PinnedPostConfig,
    wanted: Partial<Cycles>,
  ) {
    const post = await fetchPost(vk, createPostStub(groupId, pinned.ownerId, id));
    if (!post) throw new Error(POST_GONE_TEXT);
    const config = {
      text,
      attachments_str: joinAttachmentRefs(post),
      ...toCycles(before),
      ...wanted,
      current_post_id: id,
    };
    await savePinnedConfig(groupId, config);
    setPinned({ ...pinned, post, config: { has_config: true, ...config } });
    setChosen({});
    return post;
  }

  async function replace() {
    const typed = form.store.getState();
    const before = form.extra.attempt;
    const now = await refetchPinned(vk, groupId, pinned);
    const merged = mergePinEdits(typed, form.extra.begun, now);
    const { conflicts } = merged;
    if (conflicts.length > 0 && !(await showConfirm(createConflictQuestion(conflicts)))) return;
    const told = pinned.post ? getLostParts(pinned.post) : [];
    const lost = now.post ? getLostParts(now.post).filter((part) => !told.includes(part)) : [];
    if (lost.length > 0 && !(await showConfirm(createAddedPartsQuestion(lost)))) return;
    // The same post goes out as it did then, another one replaces what that attempt has published.
    const retried = before && isDeepEqual(before.typed, typed) ? before : undefined;
    const left = before && !retried ? await findPublication(before.requestId) : null;
    const replaced = [before?.olds, now.post?.id, left?.vk_post_ids].flatMap((ids) => ids ?? []);
    const olds = [...new Set(replaced)];
    const { fields } = retried ?? merged;
    const problem = postProblem(fields);
    if (problem) throw new Error(problem);
    const target = { vk, groupId, ownerId: pinned.ownerId, replacedIds: olds };
    const { post, failure, isFinished } = await publishPinned(target, () =>
      publishOnce({
        earlierId: retried?.requestId,
        find: findPublication,
        buildBody: () => toPostBody(groupId, fields, now.post),
        store: (requestId) => setAttempt(form, { requestId, typed, fields, olds }),
        restore: () => setAttempt(form, before),
        createPost,
      }),
    );
    if (!post) {
      if (isFinished) await setAttempt(form, undefined);
      if (failure) throw failure;
      toast.info('Пост опубликован, но закрепить автоматически не удалось — закрепите вручную');
      return;
    }

    setPinned({ ...now, post: { ...post, text: fields.text.trim() } });
    // The server may have republished the old post meanwhile; then that copy must be deleted too.
    const latest = await fetchPinnedConfig(groupId).catch(() => now.config);
    const { current_post_id } = latest;
    const renewed = current_post_id !== now.config.current_post_id && current_post_id;
    // First point the renewal to the new post, or the server could republish the old one after its deletion.
    let published: CommunityPost | undefined;
    let renewalError: unknown;
    try {
      published = await saveRenewal(post.id, fields.text.trim(), latest, chosen);
    } catch (error) {
      if (isCancel(error)) throw error;
      renewalError = error;
      published = await fetchPost(vk, post).catch(() => undefined);
    }
    const replacedIds = new Set([...olds, ...(renewed ? [renewed] : [])]);
    replacedIds.delete(post.id);
    const hasRemaining = await deleteAll(vk, groupId, pinned.ownerId, [...replacedIds]);
    // In the background: nothing depends on it.
    if (!hasRemaining) {
      const { text, republish_cycle_minutes } = now.config;
      const renewedText = republish_cycle_minutes ? text : undefined;
      void removePinRecords(cache, pinned.ownerId, [...replacedIds], renewedText).catch(() => {});
    }
    await setAttempt(form, undefined);
    // At VK the uploaded photos have other names, by which the next merge must know them.
    const attachments = published && vkAttachmentsToLocal(published.attachments);
    const saved = { ...fields, attachments: attachments ?? fields.attachments };
    form.extra.begun = { id: post.id, fields: saved };
    form.change(mergeChanges(form.store.getState(), [typed], saved));
    await form.markSaved(saved);
    if (renewalError) {
      toast.error(`Закреп обновлён, но авто-обновление не сохранилось. ${TRY_AGAIN_TEXT}`);
    } else if (hasRemaining) {
      toast.info('Новый закреп на месте, старый удалить не удалось — удалите его со стены');
    } else toast.success(nameIfElsewhere('Закреп обновлён', groupId));
  }

  /** Saves the cycles with the text and attachments of the post on the wall, not with those in the form. */
  async function saveCycles(wanted: Partial<Cycles>) {
    if (pinned.post) {
      const now = await refetchPinned(vk, groupId, pinned);
      if (!now.post) throw new Error(POST_GONE_TEXT);
      await saveRenewal(now.post.id, pinnedEditorText(now), now.config, wanted);
    } else if (pinned.config.has_config && wanted.republish_cycle_minutes === 0) {
      // The pinned post is gone, and the server might still republish it.
      await deletePinnedConfig(groupId);
      setPinned({ ...pinned, config: NO_CONFIG });
    }
  }

  async function remove(onDeleted: () => void) {
    let now = pinned;
    const toContent = (shown: Pinned) =>
      shown.post && getPostContent({ ...shown.post, text: pinnedEditorText(shown) });
    await confirmDeletion('Закреп', toContent(pinned), async () => {
      now = await refetchPinned(vk, groupId, pinned);
      return toContent(now);
    });
    if (now.config.has_config) {
      // Before the post is deleted, or the server would republish it.
      await deletePinnedConfig(groupId);
      setPinned({ ...now, config: NO_CONFIG });
    }
    if (now.post) {
      const { now: left, failure } = await writePost(vk, now.post, 'delete');
      if (left) throw failure ?? new Error('Ошибка удаления');
    }
    setPinned({ ...now, post: undefined, config: NO_CONFIG });
    onDeleted();
    toast.success(nameIfElsewhere('Закреп удалён', groupId));
  }

  return {
    post: pinned.post,
    cycles: { ...toCycles(pinned.config), ...chosen },
    busy,
    replace: () => run('replace', () => replace().finally(refetch)),
    remove: (onDeleted: () => void) => run('delete', () => remove(onDeleted).finally(refetch)),
    changeCycles: (change: Partial<Cycles>) =>
      run('cycles', async () => {
        const wanted = { ...chosen, ...change };
        setChosen(wanted);
        try {
          await saveCycles(wanted);
        } catch (error) {
          if (!isOutcomeUnknown(error)) setChosen(chosen);
          throw error;
        }
      }),
  };
}

/** Resolves once the attempt is stored, so that it survives if the app is killed during the publication. */
function setAttempt({ extra, flush }: PinForm, attempt: PinAttempt | undefined) {
  extra.attempt = attempt;
  return flush();
}

const TRY_AGAIN_TEXT = 'Выберите цикл ещё раз.';

const NO_CONFIG = { has_config: false };

/** Returns true if some of the posts could not be deleted. */
async function deleteAll(vk: VkProxyClient, groupId: string, ownerId: number, ids: number[]) {
  let hasRemaining = false;
  for (const id of ids) {
    const post = createPostStub(groupId, ownerId, id);
    if (!(await tryToDelete(vk, post))) hasRemaining = true;
  }
  return hasRemaining;
}

const toPostBody = (
  target_id: string,
  fields: PinFields,
  old: CommunityPost | undefined,
): PostCreate => ({
  text: fields.text.trim(),
  attachments: fields.attachments,
  channels: [{ type: 'portal', target_id, include_source: false, post_immediately: true }],
  close_comments: fields.isClosed,
  signed: fields.isSigned,
  mute_notifications: true,
  ...toGeoFields(old),
  copyright: (fields.hasSource && fields.source.trim()) || null,
});

function toGeoFields(old: CommunityPost | undefined) {
  const [geo_lat = null, geo_lng = null] = old?.geo?.coordinates.split(' ').map(Number) ?? [];
  return { geo_lat, geo_lng };
}
