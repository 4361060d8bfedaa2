import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { wasRefused } from '@/core/api/outcome';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { tellError } from '@/core/errors/tellError';
import { isDeepEqual } from '@/core/isDeepEqual';
import { toast } from '@/core/toast';
import { findPublication } from '@/garage/data/writes/publishPost';
import { useCreatePost } from '@/garage/data/writes/useCreatePost';
import { refetchWalls } from '@/post/lastPost/refetchWalls';
import { generateUuidv7 } from '@/records/idsAndTimes';
import type { PostCreate } from '@/records/posts/posts';
import type { CommunityPost } from '../data/communityPost';
import { POST_GONE_TEXT, writePost } from '../data/postWrites';
import { findPost } from '../data/wallPosts';
import { deleteConfig, loadConfig, saveConfig } from './pinnedConfig';
import {
  attachmentsText,
  currentPinned,
  type Pinned,
  pinnedEditorText,
  stubOf,
} from './pinnedPost';
import { publishPinned } from './publishPinned';
import type { PinAttempt, PinFields, PinForm } from './usePinForm';

export type Cycles = { republish_cycle_minutes: number; interval_minutes: number };

const cyclesOf = ({ config }: Pinned): Cycles => ({
  republish_cycle_minutes: config.republish_cycle_minutes || 0,
  interval_minutes: config.interval_minutes || 5,
});

type Place = { vk: VkProxyClient; groupId: string; loaded: Pinned; form: PinForm };

/** Replaces and deletes a community's pin and says how the service renews it, one after another. */
export function usePinWrites({ vk, groupId, loaded, form }: Place) {
  const cache = useQueryClient();
  const { mutateAsync: createPost } = useCreatePost();
  const [pinned, setPinned] = useState(loaded);
  const [cycles, setCycles] = useState(() => cyclesOf(loaded));
  const [busy, setBusy] = useState<'replace' | 'delete' | 'cycles' | null>(null);

  async function run(what: typeof busy, act: () => Promise<void>) {
    if (busy) return;
    setBusy(what);
    try {
      await act();
    } catch (error) {
      tellError(error);
    } finally {
      setBusy(null);
    }
  }
  const reload = () => refetchWalls(cache);

  /** The wall's new pin, as the service is to renew it. */
  async function keepConfig(id: number, text: string, next: Cycles) {
    const post = await findPost(vk, stubOf(groupId, pinned.ownerId, id));
    if (!post) throw new Error(POST_GONE_TEXT);
    const config = { text, attachments_str: attachmentsText(post), ...next, current_post_id: id };
    await saveConfig(groupId, config);
    setPinned({ ...pinned, post, config: { has_config: true, ...config } });
  }

  async function replace() {
    const fields = form.store.getState();
    const now = await currentPinned(vk, groupId, pinned);
    const attempt = await attemptFor(form, fields, now.post?.id);
    await setAttempt(form, attempt);
    const place = { vk, groupId, ownerId: pinned.ownerId, olds: attempt.olds };
    const { post, failure, isOver } = await publishPinned(place, () =>
      createPost(toPostBody(groupId, fields, attempt.requestId, now.post)).catch((error) => {
        if (wasRefused(error)) void setAttempt(form, undefined);
        throw error;
      }),
    );
    if (!post) {
      if (isOver) await setAttempt(form, undefined);
      if (failure) throw failure;
      toast.info('Пост опубликован, но закрепить автоматически не удалось — закрепите вручную');
      return;
    }

    setPinned({ ...now, post: { ...post, text: fields.text.trim() } });
    // The service may have renewed the old one while the new one was on its way.
    const { current_post_id: latest } = await loadConfig(groupId).catch(() => now.config);
    const renewed = latest !== now.config.current_post_id && latest;
    // Before the old post goes, or the service might bring it back.
    const problem = await keepConfig(post.id, fields.text.trim(), cycles).then(
      () => undefined,
      (error) => error,
    );
    const olds = new Set([...attempt.olds, ...(renewed ? [renewed] : [])]);
    olds.delete(post.id);
    const isLeft = await deleteAll(vk, groupId, pinned.ownerId, [...olds]);
    await setAttempt(form, undefined);
    await form.markSaved(fields);
    if (problem) {
      toast.error(`Закреп обновлён, но авто-обновление не сохранилось. ${SAVE_AGAIN}`);
    } else if (isLeft) {
      toast.info('Новый закреп на месте, старый удалить не удалось — удалите его со стены');
    } else toast.success('Закреп обновлён');
  }

  /** What the service publishes is what stands on the wall, never what is being written. */
  async function saveCycles(next: Cycles) {
    if (pinned.post) {
      const now = await currentPinned(vk, groupId, pinned);
      if (!now.post) throw new Error(POST_GONE_TEXT);
      await keepConfig(now.post.id, pinnedEditorText(now), next);
    } else if (pinned.config.has_config && next.republish_cycle_minutes === 0) {
      // Its pin was taken off the wall, and the service might bring it back.
      await deleteConfig(groupId);
      setPinned({ ...pinned, config: NO_CONFIG });
    }
  }

  async function remove(onDeleted: () => void) {
    const now = await currentPinned(vk, groupId, pinned);
    if (now.config.has_config) {
      // First, or the service would publish it again.
      await deleteConfig(groupId);
      setCycles({ ...cycles, republish_cycle_minutes: 0 });
      setPinned({ ...now, config: NO_CONFIG });
    }
    if (now.post) {
      const { now: left, failure } = await writePost(vk, now.post, 'delete');
      if (left) throw failure ?? new Error('Ошибка удаления');
    }
    setPinned({ ...now, post: undefined, config: NO_CONFIG });
    onDeleted();
    toast.success('Закреп удалён');
  }

  return {
    post: pinned.post,
    cycles,
    busy,
    replace: () => run('replace', () => replace().finally(reload)),
    remove: (onDeleted: () => void) => run('delete', () => remove(onDeleted).finally(reload)),
    changeCycles: (change: Partial<Cycles>) =>
      run('cycles', async () => {
        const next = { ...cycles, ...change };
        setCycles(next);
        try {
          await saveCycles(next);
        } catch (error) {
          setCycles(cycles);
          throw error;
        }
      }),
  };
}

/** On the device before it returns: the app may end at any moment after. */
function setAttempt({ extra: more, flush: secure }: PinForm, attempt: PinAttempt | undefined) {
  more.attempt = attempt;
  return secure();
}

const SAVE_AGAIN = 'Выберите цикл ещё раз.';

const NO_CONFIG = { has_config: false };

/** The same content goes out once: its post may be on the wall already, not yet pinned. */
async function attemptFor(
  form: PinForm,
  fields: PinFields,
  current: number | undefined,
): Promise<PinAttempt> {
  const before = form.extra.attempt;
  const olds = new Set([...(before?.olds ?? []), ...(current ? [current] : [])]);
  if (before && isDeepEqual(before.fields, fields)) return { ...before, olds: [...olds] };
  const left = before && (await findPublication(before.requestId));
  for (const id of left?.vk_post_ids ?? []) olds.add(id);
  return { requestId: generateUuidv7(), fields, olds: [...olds] };
}

/** Tells whether one of them is left. */
async function deleteAll(vk: VkProxyClient, groupId: string, ownerId: number, ids: number[]) {
  let isLeft = false;
  for (const id of ids) {
    const post = stubOf(groupId, ownerId, id);
    const { now } = await writePost(vk, post, 'delete').catch(() => ({ now: post }));
    isLeft ||= now !== undefined;
  }
  return isLeft;
}

const toPostBody = (
  target_id: string,
  fields: PinFields,
  requestId: string,
  old: CommunityPost | undefined,
): PostCreate => ({
  client_request_id: requestId,
  text: fields.text.trim(),
  attachments: fields.attachments,
  channels: [{ type: 'portal', target_id, include_source: false, post_immediately: true }],
  close_comments: fields.isClosed,
  signed: fields.isSigned,
  mute_notifications: true,
  ...toPostPlace(old),
  copyright: (fields.hasSource && fields.source.trim()) || null,
});

function toPostPlace(old: CommunityPost | undefined) {
  const [geo_lat = null, geo_lng = null] = old?.geo?.coordinates.split(' ').map(Number) ?? [];
  return { geo_lat, geo_lng };
}
