import { useQueryClient } from '@tanstack/react-query';
import { isCancel } from 'axios';
import { useState } from 'react';
import { confirmUnchanged } from '@/core/api/confirmUnchanged';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { isOutcomeUnknown, recheckAfterDelay } from '@/core/api/writeOutcome';
import { useActiveGroup } from '@/core/community/activeGroup';
import { humanizePublishError } from '@/core/errors/errorTexts';
import { tellError } from '@/core/errors/tellError';
import { isDeepEqual } from '@/core/isDeepEqual';
import { toast } from '@/core/toast';
import { publishOnce } from '@/garage/data/writes/publishOnce';
import { findPublication } from '@/garage/data/writes/publishPost';
import { useCreatePost } from '@/garage/data/writes/useCreatePost';
import { refetchWalls } from '@/post/lastPost/refetchWalls';
import { postProblem } from '@/post/postProblem';
import type { PostCreate } from '@/records/posts/posts';
import { type Question, showConfirm } from '@/ui/showConfirm';
import { isPublishedFrom } from '@/variables/fillVariables';
import type { CommunityPost } from '../data/communityPost';
import { writePost } from '../data/postWrites';
import { fetchPost } from '../data/wallPosts';
import { pinNewPost, tryToDelete } from './pinNewPost';
import type { PinnedPostConfig } from './pinnedConfig';
import { createPostStub, fetchLatest, getPinContent, isSeen, type Pinned } from './pinnedPost';
import { createChangedQuestion, DELETE_CHANGED_QUESTION } from './pinQuestions';
import { endPinRenewal, savePinRenewal } from './syncPinRenewal';
import type { PinAttempt, PinFields, PinForm } from './usePinForm';

export type Cycles = { republish_cycle_minutes: number; interval_minutes: number };

const toCycles = (config: PinnedPostConfig): Cycles => ({
  republish_cycle_minutes: config.republish_cycle_minutes || 0,
  interval_minutes: config.interval_minutes || 5,
});

const FAILED = {
  replace: 'Закреп не обновлён',
  delete: 'Закреп не удалён',
  cycles: 'Авто-обновление не изменено',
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

  const toStub = (id: number) => createPostStub(groupId, pinned.ownerId, id);

  /** The pin as it is by now: the server may have renewed it. */
  async function fetchPin(): Promise<Pinned> {
    if (!pinned.post) return pinned;
    const { post, config = pinned.config } = await fetchLatest(vk, pinned.post);
    return { ...pinned, post, config };
  }

  /** The same before it is replaced or deleted: asks if others have changed it since the user has seen it. */
  async function confirmPin(createQuestion: (lost: string[]) => Question): Promise<Pinned> {
    const { seen, attempt } = form.extra;
    const isOwn = ({ post }: Pinned) =>
      post && attempt && isPublishedFrom(post.text, attempt.typed.text);
    const now = await confirmUnchanged(
      fetchPin,
      (latest) => isOwn(latest) || isSeen(getPinContent(latest), seen),
      (latest) => showConfirm(createQuestion(getPinContent(latest)?.lost ?? [])),
    );
    form.extra.seen = getPinContent(now);
    return now;
  }

  /** Publishes and pins the form. Resolves with the new post's id, if VK gave one, and those of the posts to delete. */
  async function publish(typed: PinFields, now: Pinned) {
    const before = form.extra.attempt;
    // The same post goes out only once, another one replaces what that attempt has published.
    const isRetry = before && isDeepEqual(before.typed, typed);
    const earlier = before && !isRetry ? await findPublication(before.requestId) : null;
    const left = [...(earlier?.vk_post_ids ?? []), ...(before?.left ?? [])];
    const pinId = now.post?.id;
    const findOlds = (published: number[]) => {
      const known = [...published, ...(before?.olds ?? [])];
      // Once another post was pinned, the one that the earlier attempt was to replace is an ordinary post.
      return known.some((id) => id === pinId) ? known : [...published, pinId ?? []].flat();
    };
    const olds = findOlds(left);
    const { vk_post_ids, publish_errors } = await publishOnce({
      earlierId: isRetry ? before.requestId : undefined,
      find: findPublication,
      buildBody: () => toPostBody(groupId, typed, now.post),
      store: (requestId) => setAttempt(form, { requestId, typed, olds, left }),
      restore: () => setAttempt(form, before),
      createPost,
    });
    const errors = publish_errors.map(humanizePublishError).join('; ');
    const problem = errors ? new Error(errors) : undefined;
    const [id] = vk_post_ids;
    const { failure, copy } = id
      ? await pinNewPost(vk, toStub(id), now, problem)
      : { failure: problem };
    // What an earlier attempt has left on the wall is still to be deleted.
    if (!id || failure) await setAttempt(form, isRetry ? undefined : before);
    if (failure) throw failure;
    return { id, olds: new Set([...olds, ...findOlds(vk_post_ids), copy ?? []].flat()) };
  }

  async function replace() {
    const typed = form.store.getState();
    const problem = postProblem(typed);
    if (problem) throw new Error(problem);
    const now = await confirmPin(createChangedQuestion);
    const { id, olds } = await publish(typed, now);
    if (!id) {
      toast.info('Пост опубликован, но закрепить автоматически не удалось — закрепите вручную');
      return;
    }

    const text = typed.text.trim();
    const cycles = { ...toCycles(now.config), ...chosen };
    let config: PinnedPostConfig = { ...cycles, has_config: true, text, current_post_id: id };
    const stub: CommunityPost = { ...toStub(id), text, is_pinned: 1 };
    let onWall: CommunityPost | undefined;
    let isRenewed = false;
    // First, or the server could renew the old pin after its deletion.
    try {
      onWall = await recheckAfterDelay(() => fetchPost(vk, stub), Boolean).catch(throwIfCancelled);
      // Nobody knows its attachments yet, and a renewal would lose them.
      const renewal = onWall ? config : { ...config, republish_cycle_minutes: 0 };
      config = await savePinRenewal(onWall ?? stub, renewal);
      isRenewed = config.republish_cycle_minutes === cycles.republish_cycle_minutes;
    } catch (error) {
      throwIfCancelled(error);
    }
    const pin = { ...now, post: onWall ?? stub, config };
    setPinned(pin);
    setChosen({});
    olds.delete(id);
    let hasOld = false;
    for (const old of olds) if (!(await tryToDelete(vk, toStub(old)))) hasOld = true;
    form.extra.attempt = undefined;
    const seen = getPinContent(pin);
    form.extra.seen = seen && { ...seen, media: onWall && seen.media };
    await form.markSaved(typed);
    if (!isRenewed) {
      toast.error('Закреп обновлён, но авто-обновление не сохранилось. Выберите цикл ещё раз.');
    }
    if (hasOld) {
      toast.info('Новый закреп на месте, старый удалить не удалось — удалите его со стены');
    } else if (isRenewed) toast.success(nameIfElsewhere('Закреп обновлён', groupId));
  }

  /** Saves the cycles with the text and attachments of the post on the wall, not with those in the form. */
  async function saveCycles(wanted: Partial<Cycles>) {
    const now = await fetchPin();
    const { post, config } = now;
    if (post?.is_pinned) {
      const renewal = { ...toCycles(config), ...wanted, text: getPinContent(now)?.text };
      setPinned({ ...now, config: await savePinRenewal(post, renewal) });
      setChosen({});
    } else if (wanted.republish_cycle_minutes === 0) {
      // It was unpinned or deleted at VK, and the server might still bring it back.
      if (config.current_post_id) await endPinRenewal(vk, toStub(config.current_post_id));
    } else if (pinned.post) throw new Error(UNPINNED_TEXT);
  }

  async function remove(onDeleted: () => void) {
    const { post = pinned.post, config } = await confirmPin(() => DELETE_CHANGED_QUESTION);
    if (!post) return;
    // Perhaps that of an earlier pin, which the server would pin again.
    const renewed = toStub(config.current_post_id ?? post.id);
    // First, or the server could renew the post after its deletion.
    if (await endPinRenewal(vk, renewed)) {
      setPinned({ ...pinned, post, config: { ...config, republish_cycle_minutes: 0 } });
    }
    const { now: left, failure } = await writePost(vk, post, 'delete');
    if (left) throw failure ?? new Error('Ошибка удаления');
    setPinned({ ...pinned, post: undefined, config: { has_config: false } });
    onDeleted();
    toast.success(nameIfElsewhere('Закреп удалён', groupId));
    // The server still has its text, which does no harm.
    await endPinRenewal(vk, renewed).catch(() => {});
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

function throwIfCancelled(error: unknown): undefined {
  if (isCancel(error)) throw error;
}

const UNPINNED_TEXT = 'Этот пост уже не закреплён: откройте «Закреп» заново';

/** Resolves once the attempt is stored, so that it survives if the app is killed during the publication. */
function setAttempt({ extra, flush }: PinForm, attempt: PinAttempt | undefined) {
  extra.attempt = attempt;
  return flush();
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

export function toGeoFields(old: CommunityPost | undefined) {
  const [geo_lat = null, geo_lng = null] = old?.geo?.coordinates.split(' ').map(Number) ?? [];
  return { geo_lat, geo_lng };
}
