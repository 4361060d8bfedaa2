import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { useActiveGroup } from '@/core/community/activeGroup';
import { tellError } from '@/core/errors/tellError';
import { toast } from '@/core/toast';
import { copyTextOfDeletedRecord } from '@/drafts/copyTextOfDeletedRecord';
import { showConfirm } from '@/ui/showConfirm';
import { useMounted } from '@/ui/useMounted';
import { fillWithLatest } from '@/variables/variables';
import { isUnknownToWallEdit } from '@/vk/wallAttachments';
import { updateCachedPost } from '../data/cachedWall';
import { POST_GONE_TEXT } from '../data/postWrites';
import { fetchPost } from '../data/wallPosts';
import { joinAttachmentRefs, withTypedText } from '../pinned/pinnedPost';
import { correctPinRenewal, syncPinRenewal } from '../pinned/syncPinRenewal';
import { editWallPost, toEditedFields } from './editWallPost';
import { mergeWallEdits } from './mergeWallEdits';
import type { WallPostForm } from './useWallPostForm';

/** Saves the form and closes the editor. Asks first if attachments or a colleague's edit may be lost. */
export function useSaveWallPost(vk: VkProxyClient, form: WallPostForm, onClose: () => void) {
  const cache = useQueryClient();
  const isOpen = useMounted();
  const { nameIfElsewhere } = useActiveGroup();
  const [isSaving, setIsSaving] = useState(false);

  async function confirmAndSave() {
    const fields = form.store.getState();
    const { post } = fields;
    const found = await fetchPost(vk, post);
    if (!found) {
      await updateCachedPost(cache, post, undefined);
      return copyTextOfDeletedRecord(POST_GONE_TEXT, fields.text);
    }
    const now = await withTypedText(found);
    const { edit, conflicts, mine } = mergeWallEdits(fields, now, form.extra.unconfirmed?.sent);
    const mayLoseAttachments = now.attachments.length > 0 && edit.attachments === undefined;
    if (
      (mayLoseAttachments || now.attachments.some(isUnknownToWallEdit)) &&
      !(await showConfirm(LOST_ATTACHMENTS_QUESTION))
    )
      return;
    if (conflicts.length > 0 && !(await showConfirm(createConflictQuestion(conflicts)))) return;
    const { text: typed } = edit.fields;
    const isUntouched = typed === toEditedFields(found).text;
    const text = isUntouched ? typed : await fillWithLatest(typed, post.group_id);
    const sent = { ...mine, text: mine.text === typed ? text : mine.text };
    form.extra.unconfirmed = { typed: fields.text, sent };
    await form.flush();
    await editWallPost(cache, vk, { ...edit, fields: { ...edit.fields, text } });
    const attachments = edit.attachments ?? joinAttachmentRefs(found);
    const done = found.is_pinned
      ? await correctPinRenewal(found, { text: typed, attachments }, 'Запись обновлена')
      : await syncPinRenewal(post, found, 'Запись обновлена');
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
      tellError(error);
    } finally {
      setIsSaving(false);
    }
  }

  return { save, isSaving };
}

const createConflictQuestion = (names: string[]) => ({
  title: 'Запись уже изменили',
  message: `Пока вы её правили, во ВКонтакте тоже изменили ${names.join(', ')}. Заменить вашим вариантом?`,
  yes: 'Заменить',
  isDestructive: true,
});

const LOST_ATTACHMENTS_QUESTION = {
  title: 'Вложения могут пропасть',
  message:
    'В записи есть вложения, которые Razude не может передать ВКонтакте заново. Останутся ли они после правки, неизвестно. Надёжнее исправить запись в самом ВКонтакте.',
  yes: 'Всё равно сохранить',
  isDestructive: true,
};
