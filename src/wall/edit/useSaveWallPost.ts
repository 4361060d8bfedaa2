import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { tellError } from '@/core/errors/tellError';
import { toast } from '@/core/toast';
import { copyTextOfDeletedRecord } from '@/drafts/copyTextOfDeletedRecord';
import { showConfirm } from '@/ui/showConfirm';
import { useMounted } from '@/ui/useMounted';
import { isUnknownToWallEdit } from '@/vk/wallAttachments';
import { POST_GONE_TEXT } from '../data/postWrites';
import { showPost } from '../data/useChangePost';
import { findPost } from '../data/wallPosts';
import { syncPinRenewal } from '../pinned/syncPinRenewal';
import { editWallPost } from './editWallPost';
import { mergeWallEdits } from './mergeWallEdits';
import type { WallPostForm } from './useWallPostForm';

/** Saves what the form holds, after the questions that this may take, and closes its editor. */
export function useSaveWallPost(vk: VkProxyClient, form: WallPostForm, onClose: () => void) {
  const cache = useQueryClient();
  const isOpen = useMounted();
  const [isSaving, setIsSaving] = useState(false);

  async function write() {
    const fields = form.store.getState();
    const { post } = fields;
    const now = await findPost(vk, post);
    if (!now) {
      await showPost(cache, post, undefined);
      return copyTextOfDeletedRecord(POST_GONE_TEXT, fields.text);
    }
    const { edit, conflicts } = mergeWallEdits(fields, now);
    const isRisky = now.attachments.length > 0 && edit.attachments === undefined;
    if ((isRisky || now.attachments.some(isUnknownToWallEdit)) && !(await showConfirm(RISKY)))
      return;
    if (conflicts.length > 0 && !(await showConfirm(replaceQuestion(conflicts)))) return;
    const edited = await editWallPost(cache, vk, edit);
    void form.finish();
    if (isOpen.current) onClose();
    toast.success(await syncPinRenewal(post, edited ?? post, 'Запись обновлена'));
  }

  async function save() {
    setIsSaving(true);
    try {
      await write();
    } catch (error) {
      tellError(error);
    } finally {
      setIsSaving(false);
    }
  }

  return { save, isSaving };
}

const replaceQuestion = (names: string[]) => ({
  title: 'Запись уже изменили',
  message: `Пока вы её правили, во ВКонтакте тоже изменили ${names.join(', ')}. Заменить вашим вариантом?`,
  yes: 'Заменить',
  isDestructive: true,
});

const RISKY = {
  title: 'Вложения могут пропасть',
  message:
    'В записи есть вложения, которые Razude не может передать ВКонтакте заново. Останутся ли они после правки, неизвестно. Надёжнее исправить запись в самом ВКонтакте.',
  yes: 'Всё равно сохранить',
  isDestructive: true,
};
