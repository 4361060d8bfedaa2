/*
 * Opens, approves, rejects and deletes posts that wait in VK's own queues. The three writes each
 * stand behind a question, and each passes the same success callback, which removes the local
 * draft. Editing writes nothing: it only sets the tab state. Drafts are found by the key from
 * `vkPostId` in the account's 'vk_post' store, so reading and deleting must use the same pair.
 */
import { quoteName } from '@/core/community/communityNames';
import { accountDraftStore, deleteDraft, readDraft } from '@/drafts/draftStore';
import { useApproveVkPost } from '@/garage/data/vkQueue/useApproveVkPost';
import { useDeleteVkPost, useRejectVkPost } from '@/garage/data/vkQueue/vkPostRemovals';
import { type QueuedVkPost, vkPostId } from '@/records/posts/vkQueue';
import { joinSentences } from '@/ui/format/joinSentences';
import { warnOfNoValue } from '@/variables/variables';
import { useGarageTabStore } from '../garageTabState';
import { describeSigner } from '../vkPosts/suggestedTexts';
import { useGarageQuestion } from './useGarageQuestion';

/**
 * VK numbers wall posts separately for each owner, so the post id means nothing without
 * `owner_id`.
 */
const toRef = ({ owner_id, vk_id }: QueuedVkPost) => ({ owner_id, post_id: vk_id });

/** Deletes the post's unsaved edits from the device once it has left VK's queue. */
const deleteDraftOnSuccess = (post: QueuedVkPost) => ({
  // Tied to success only: after a failed write the post may still be in the queue, and the user's
  // edits would be lost for nothing.
  onSuccess: () => void deleteDraft(accountDraftStore('vk_post'), vkPostId(post)),
});

/** Actions on the cards of posts in VK's queues. */
export function useVkPostActions() {
  const tab = useGarageTabStore();
  const askFirst = useGarageQuestion();
  const { mutate: approve } = useApproveVkPost();
  const { mutate: reject } = useRejectVkPost();
  const { mutate: remove } = useDeleteVkPost();

  return {
    // Both fields change in one call, so the preview closes as the editor opens.
    onEditVkPost: (post: QueuedVkPost) =>
      tab.setState({ previewVkPost: null, editingVkPost: post }),

    async onApproveVkPost(post: QueuedVkPost) {
      // Used only as a yes or no. Approval does not carry the draft's edits, so the user has to be
      // told if there are any.
      const isEdited = await readDraft(accountDraftStore('vk_post'), vkPostId(post));
      const where = `Пост будет опубликован в сообществе ${quoteName(post.group_name)}`;
      // A `from_id` of 0 means that there is no author to sign. With any other value the message
      // names the signer, and the same flag goes along with the approval.
      const signed = post.from_id !== 0;
      const message = await warnOfNoValue(
        joinSentences(
          isEdited
            ? `${where} без ваших несохранённых правок. Чтобы он вышел с ними, нажмите «Редактировать».`
            : `${where}.`,
          signed && describeSigner(post),
          signed && 'Убрать его можно кнопкой «Редактировать».',
        ),
        post.text,
        { groupId: post.group_id, canUseVariables: true },
      );
      void askFirst(
        {
          title: 'Одобрить пост?',
          message,
          yes: 'Одобрить',
        },
        () => approve({ ...toRef(post), seen: post, signed }, deleteDraftOnSuccess(post)),
      );
    },

    onRejectVkPost: (post: QueuedVkPost) =>
      void askFirst(
        {
          title: 'Отклонить пост?',
          message: 'Предложенный пост будет удалён.',
          yes: 'Отклонить',
          isDestructive: true,
        },
        () => reject({ ...toRef(post), seen: post }, deleteDraftOnSuccess(post)),
      ),

    onDeleteVkPost: (post: QueuedVkPost) =>
      void askFirst(
        {
          title: 'Удалить отложенный пост?',
          message: `Пост будет удалён из сообщества ${quoteName(post.group_name)}.`,
          yes: 'Удалить',
          isDestructive: true,
        },
        () => {
          // Closes the preview and the editor, which may be showing this very post. This happens
          // on confirmation, without waiting for the result of the deletion.
          tab.setState({ previewVkPost: null, editingVkPost: null });
          remove(post, deleteDraftOnSuccess(post));
        },
      ),
  };
}
