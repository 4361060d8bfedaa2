import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { useActiveGroup } from '@/core/community/activeGroup';
import { tellError } from '@/core/errors/tellError';
import { toast } from '@/core/toast';
import { copyTextOfDeletedRecord } from '@/drafts/copyTextOfDeletedRecord';
import { postProblem } from '@/post/postProblem';
import { showConfirm } from '@/ui/showConfirm';
import { useMounted } from '@/ui/useMounted';
import { describeTokens, fillWithLatest } from '@/variables/variables';
import { isUnknownToWallEdit } from '@/vk/wallAttachments';
import { updateCachedPost } from '../data/cachedWall';
import { POST_GONE_TEXT } from '../data/postWrites';
import { fetchPostToEdit, joinAttachmentRefs } from '../pinned/pinnedPost';
import { correctPinRenewal, syncPinRenewal } from '../pinned/syncPinRenewal';
import { editWallPost, toEditedFields } from './editWallPost';
import { createConflictQuestion, mergeWallEdits } from './mergeWallEdits';
import type { WallPostForm } from './useWallPostForm';

/** Saves the form and closes the editor. Asks first if attachments or a colleague's edit may be lost. */
export function useSaveWallPost(vk: VkProxyClient, form: WallPostForm, onClose: () => void) {
  const cache = useQueryClient();
  const isOpen = useMounted();
  const { nameIfElsewhere } = useActiveGroup();
  const [isSaving, setIsSaving] = useState(false);

  async function confirmAndSave() {
    const fields = form.store.getState();
    // Not that of the fields: a restored draft may be of an earlier renewal of the pin.
    const { post } = form.start;
    const latest = await fetchPostToEdit(cache, vk, post);
    if (!latest) {
      updateCachedPost(cache, post, undefined);
      return copyTextOfDeletedRecord(POST_GONE_TEXT, fields.text);
    }
    const { onWall, typed: now } = latest;
    const { edit, conflicts, mine } = mergeWallEdits(fields, now, form.extra.unconfirmed?.sent);
    const mayLoseAttachments = now.attachments.length > 0 && edit.attachments === undefined;
    if (
      (mayLoseAttachments || now.attachments.some(isUnknownToWallEdit)) &&
      !(await showConfirm(LOST_ATTACHMENTS_QUESTION))
    )
      return;
    if (conflicts.length > 0 && !(await showConfirm(createConflictQuestion(conflicts)))) return;
    const { text: typed } = edit.fields;
    const isUntouched = typed === toEditedFields(onWall).text;
    const { text, withoutValue } = isUntouched
      ? { text: typed, withoutValue: [] }
      : await fillWithLatest(typed, post.group_id);
    const warning = describeTokens(withoutValue);
    if (warning && !(await showConfirm({ ...NO_VALUE_QUESTION, message: warning }))) return;
    const attachments = edit.attachments ?? joinAttachmentRefs(onWall);
    const media = attachments.split(',').map((vk_ref) => ({ type: 'photo' as const, vk_ref }));
    // A repost may have neither text nor attachments of its own.
    const problem = attachments && postProblem({ text, attachments: media });
    if (problem) throw new Error(problem);
    const sent = { ...mine, text: mine.text === typed ? text : mine.text };
    form.extra.unconfirmed = { typed: fields.text, sent };
    await form.flush();
    await editWallPost(cache, vk, { ...edit, fields: { ...edit.fields, text } });
    const done = onWall.is_pinned
      ? await correctPinRenewal(vk, onWall, { text: typed, attachments }, 'Запись обновлена')
      : await syncPinRenewal(vk, post, onWall, 'Запись обновлена');
    // Only now: after a failure the text is needed to correct the renewal.
    void form.finish();
    if (isOpen.current) onClose();
    toast.success(nameIfElsewhere(done, post.group_id));
  }

  async function save() {
    setIsSaving(true);
    try {
      await confirmAndSave();
    } catch (error) {
      tellError(error, 'Запись не обновлена');
    } finally {
      setIsSaving(false);
    }
  }

  return { save, isSaving };
}

const NO_VALUE_QUESTION = { title: 'Проверьте переменные', yes: 'Всё равно сохранить' };

const LOST_ATTACHMENTS_QUESTION = {
  title: 'Вложения могут пропасть',
  message:
    'В посте есть вложения, которые Razude не может передать ВКонтакте заново. Останутся ли они после правки, неизвестно. Надёжнее исправить пост в самом ВКонтакте.',
  yes: 'Всё равно сохранить',
  isDestructive: true,
};
