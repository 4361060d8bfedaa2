import { useQueryClient } from '@tanstack/react-query';
import { useRef, useState } from 'react';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { useActiveGroup } from '@/core/community/activeGroup';
import { tellError } from '@/core/errors/tellError';
import { toast } from '@/core/toast';
import { copyTextOfDeletedRecord } from '@/drafts/copyTextOfDeletedRecord';
import { showConfirm } from '@/ui/showConfirm';
import { useMounted } from '@/ui/useMounted';
import { isUnknownToWallEdit } from '@/vk/wallAttachments';
import { updateCachedPost } from '../data/cachedWall';
import { POST_GONE_TEXT } from '../data/postWrites';
import { fetchPost } from '../data/wallPosts';
import { syncPinRenewal } from '../pinned/syncPinRenewal';
import { type EditedFields, editWallPost } from './editWallPost';
import { mergeWallEdits } from './mergeWallEdits';
import type { WallPostForm } from './useWallPostForm';

/** Saves the form and closes the editor. Asks first if attachments or a colleague's edit may be lost. */
export function useSaveWallPost(vk: VkProxyClient, form: WallPostForm, onClose: () => void) {
  const cache = useQueryClient();
  const isOpen = useMounted();
  const { nameIfElsewhere } = useActiveGroup();
  const [isSaving, setIsSaving] = useState(false);
  const unconfirmed = useRef<EditedFields>(undefined);

  async function confirmAndSave() {
    const fields = form.store.getState();
    const { post } = fields;
    const now = await fetchPost(vk, post);
    if (!now) {
      await updateCachedPost(cache, post, undefined);
      return copyTextOfDeletedRecord(POST_GONE_TEXT, fields.text);
    }
    const { edit, conflicts, mine } = mergeWallEdits(fields, now, unconfirmed.current);
    const mayLoseAttachments = now.attachments.length > 0 && edit.attachments === undefined;
    if (
      (mayLoseAttachments || now.attachments.some(isUnknownToWallEdit)) &&
      !(await showConfirm(LOST_ATTACHMENTS_QUESTION))
    )
      return;
    if (conflicts.length > 0 && !(await showConfirm(createConflictQuestion(conflicts)))) return;
    unconfirmed.current = mine;
    const edited = await editWallPost(cache, vk, edit);
    void form.finish();
    if (isOpen.current) onClose();
    const done = await syncPinRenewal(post, edited ?? post, 'Запись обновлена');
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
