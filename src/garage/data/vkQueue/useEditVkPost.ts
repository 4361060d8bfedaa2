import { useMutation, useQueryClient } from '@tanstack/react-query';
import { isCancel } from 'axios';
import { api } from '@/core/api/api';
import { clientErrorStatus, verifyWrite } from '@/core/api/outcome';
import { optimisticWrite } from '@/core/cache/optimisticWrite';
import { isDeepEqual } from '@/core/isDeepEqual';
import { toast } from '@/core/toast';
import { copyTextOfDeletedRecord } from '@/drafts/copyTextOfDeletedRecord';
import type { QueuedVkPost, VkPostAction } from '@/records/posts/vkQueue';
import { showConfirm } from '@/ui/showConfirm';
import { withoutKey } from '@/vk/wallAttachments';
import { useGarageApi } from '../api/useGarageApi';
import { garageKey, PERSONAL_SCOPE } from '../scope/garageScope';
import { addressOf, isIt } from './leaveQueue';
import { VK_POSTPONED_KEY, VK_SUGGESTED_KEY } from './vkQueue';

type Edit = {
  /** As the editor was opened with it. */
  post: QueuedVkPost;
  /** Only what was changed in it. */
  changes: Pick<VkPostAction, 'text' | 'publish_date' | 'attachments'>;
  /** The same as the lists show it until VK has told of it anew. */
  shown: Partial<QueuedVkPost>;
};

const PARTS = ['text', 'publish_date', 'attachments'] as const;

/** What VK is told of it. Media without a reference can't be named: VK keeps them all then. */
function partsOf({ text, date, attachments }: QueuedVkPost): Edit['changes'] {
  const references = attachments.flatMap(({ vk_ref }) => vk_ref || []);
  return {
    text,
    publish_date: date ? Math.floor(Date.parse(date) / 1000) : undefined,
    attachments: references.length === attachments.length ? references : undefined,
  };
}

const comparable = (part: unknown) => (Array.isArray(part) ? part.map(withoutKey) : part);

const isAlike = (a: unknown, b: unknown) => isDeepEqual(comparable(a), comparable(b));

const REPLACE = {
  title: 'Пост уже изменили',
  message: 'Пока вы его правили, он изменился во ВКонтакте. Заменить его вашим вариантом?',
  yes: 'Заменить',
  isDestructive: true,
};

/** Changes a postponed post; false when the user would rather not replace what others did to it meanwhile. */
export function useEditVkPost() {
  const client = useQueryClient();
  const garage = useGarageApi(PERSONAL_SCOPE);
  return useMutation({
    mutationFn: async ({ post, changes, shown }: Edit) => {
      const ref = { owner_id: post.owner_id, post_id: post.vk_id };
      const find = async () => (await garage.postponed()).find((each) => isIt(each, ref));
      const seen = partsOf(post);
      const now = partsOf((await find()) ?? post);
      const isOthers = PARTS.some(
        (part) =>
          changes[part] !== undefined &&
          !isAlike(now[part], seen[part]) &&
          !isAlike(now[part], changes[part]),
      );
      if (isOthers && !(await showConfirm(REPLACE))) return false;
      // VK wants the time and the media with every edit: what wasn't changed here may have been elsewhere.
      const body = { ...now, text: undefined, ...changes };
      const isAsSent = (parts: Edit['changes']) =>
        PARTS.every((part) => body[part] === undefined || isAlike(body[part], parts[part]));
      await optimisticWrite<QueuedVkPost[], unknown>(
        client,
        VK_POSTPONED_KEY,
        (posts) => posts.map((each) => (isIt(each, ref) ? { ...each, ...shown } : each)),
        () =>
          verifyWrite<unknown>(api.patch(addressOf(ref), body), async () => {
            const found = await find();
            return (found && isAsSent(partsOf(found))) || undefined;
          }),
      );
      return true;
    },
    onSuccess: (isDone) => isDone && toast.success('Пост отредактирован'),
    onError(error, { changes }) {
      if (clientErrorStatus(error) === 404)
        void copyTextOfDeletedRecord('Пост уже вышел, удалён или перенесён в Гараж', changes.text);
      else if (!isCancel(error)) toast.error('Не удалось отредактировать пост');
    },
    onSettled: () => {
      // A garage record can stand for the post.
      for (const queryKey of [VK_POSTPONED_KEY, VK_SUGGESTED_KEY, garageKey(PERSONAL_SCOPE)]) {
        void client.invalidateQueries({ queryKey });
      }
    },
  });
}
