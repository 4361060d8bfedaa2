import { useMutation, useQueryClient } from '@tanstack/react-query';
import { useRef } from 'react';
import { api } from '@/core/api/api';
import { confirmUnchanged } from '@/core/api/confirmUnchanged';
import { clientErrorStatus, runRepeatable, verifyWrite } from '@/core/api/writeOutcome';
import { optimisticWrite } from '@/core/cache/optimisticWrite';
import { useActiveGroup } from '@/core/community/activeGroup';
import { isDeepEqual } from '@/core/isDeepEqual';
import { toast } from '@/core/toast';
import { copyTextOfDeletedRecord } from '@/drafts/copyTextOfDeletedRecord';
import { type QueuedVkPost, type VkPostAction, vkPostId } from '@/records/posts/vkQueue';
import { showConfirm } from '@/ui/showConfirm';
import { removeAccessKey } from '@/vk/wallAttachments';
import { useGarageApi } from '../api/useGarageApi';
import { garageKey, PERSONAL_SCOPE } from '../scope/garageScope';
import { failureToast, getQueuedPostPath, isQueuedPost } from './removeFromQueue';
import { VK_POSTPONED_KEY, VK_SUGGESTED_KEY } from './vkQueue';

type Edit = {
  /** The post as it was when the editor opened. */
  post: QueuedVkPost;
  /** The user's changes, as VK takes them. */
  changes: Pick<VkPostAction, 'text' | 'publish_date' | 'attachments'>;
  /** The same changes as the cached list shows them, for the optimistic update. */
  shown: Partial<QueuedVkPost>;
};

const PARTS = ['text', 'publish_date', 'attachments'] as const;

/** The post as VK's edit takes it. If some media have no reference, none are sent, and VK keeps them all. */
function toEditableParts({ text, date, attachments }: QueuedVkPost): Edit['changes'] {
  const references = attachments.flatMap(({ vk_ref }) => vk_ref || []);
  return {
    text,
    publish_date: date ? Math.floor(Date.parse(date) / 1000) : undefined,
    attachments: references.length === attachments.length ? references : undefined,
  };
}

/** VK gives attachments other keys from time to time, and cuts off spaces and line breaks at the end of a text. */
function toComparable(part: unknown) {
  if (typeof part === 'string') return part.trimEnd();
  return Array.isArray(part) ? part.map(removeAccessKey) : part;
}

/** All parts of a post that an edit can change, to be compared with those of another version. */
export const getComparableParts = (post: QueuedVkPost): unknown[] => {
  const parts = toEditableParts(post);
  return PARTS.map((name) => toComparable(parts[name]));
};

const isSamePart = (a: unknown, b: unknown) => isDeepEqual(toComparable(a), toComparable(b));

export const REPLACE = {
  title: 'Пост уже изменили',
  message: 'Пока вы его правили, он изменился во ВКонтакте. Заменить его вашим вариантом?',
  yes: 'Заменить',
  isDestructive: true,
};

/**
 * Edits a post that is scheduled at VK. When somebody else has changed the same part of it since the editor
 * opened, the user is asked.
 */
export function useEditVkPost() {
  const { nameIfElsewhere } = useActiveGroup();
  const client = useQueryClient();
  const garage = useGarageApi(PERSONAL_SCOPE);
  /** What the user has sent, perhaps without a reply, and what he has agreed to replace: no news when he tries again. */
  const known = useRef<Edit['changes'][]>([]);
  return useMutation({
    mutationFn: ({ post, changes, shown }: Edit) =>
      runRepeatable(vkPostId(post), async () => {
        const ref = { owner_id: post.owner_id, post_id: post.vk_id };
        const find = async () => (await garage.postponed()).find((each) => isQueuedPost(each, ref));
        const opened = toEditableParts(post);
        const current = await confirmUnchanged(
          async () => toEditableParts((await find()) ?? post),
          (now) =>
            PARTS.every(
              (part) =>
                changes[part] === undefined ||
                [opened, changes, ...known.current].some((version) =>
                  isSamePart(now[part], version[part]),
                ),
            ),
          () => showConfirm(REPLACE),
        );
        known.current.push(changes, current);
        // VK's edit replaces time and media, so what the user left alone is sent as it is there now.
        const body = { ...current, text: undefined, ...changes };
        const isAsSent = (parts: Edit['changes']) =>
          PARTS.every((part) => body[part] === undefined || isSamePart(body[part], parts[part]));
        await optimisticWrite<QueuedVkPost[], unknown>(
          client,
          VK_POSTPONED_KEY,
          (posts) => posts.map((each) => (isQueuedPost(each, ref) ? { ...each, ...shown } : each)),
          () =>
            verifyWrite<unknown>(api.patch(getQueuedPostPath(ref), body), async () => {
              const found = await find();
              return (found && isAsSent(toEditableParts(found))) || undefined;
            }),
        );
      }),
    onSuccess: (_done, { post }) =>
      toast.success(nameIfElsewhere('Пост отредактирован', post.group_id)),
    onError(error, { changes }) {
      if (clientErrorStatus(error) === 404)
        void copyTextOfDeletedRecord('Пост уже вышел, удалён или перенесён в Гараж', changes.text);
      else failureToast('Не удалось отредактировать пост')(error);
    },
    onSettled: () => {
      // The garage may hold a record of the same post.
      for (const queryKey of [VK_POSTPONED_KEY, VK_SUGGESTED_KEY, garageKey(PERSONAL_SCOPE)]) {
        void client.invalidateQueries({ queryKey });
      }
    },
  });
}
