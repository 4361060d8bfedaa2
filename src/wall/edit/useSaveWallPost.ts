import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { tellError } from '@/core/errors/tellError';
import { isDeepEqual } from '@/core/isDeepEqual';
import { toast } from '@/core/toast';
import { copyTextOfDeletedRecord } from '@/drafts/copyTextOfDeletedRecord';
import { showConfirm } from '@/ui/showConfirm';
import { useMounted } from '@/ui/useMounted';
import { buildWallEditAttachments } from '@/vk/wallAttachments';
import { POST_GONE_TEXT } from '../data/postWrites';
import { showPost } from '../data/useChangePost';
import { findPost } from '../data/wallPosts';
import { syncPinRenewal } from '../pinned/syncPinRenewal';
import { editedPartOf, editWallPost, isAsSent } from './editWallPost';
import type { WallPostForm } from './useWallPostForm';

const flag = (isOn: boolean) => (isOn ? 1 : 0);

/** Saves what the form holds, after the questions that this may take, and closes its editor. */
export function useSaveWallPost(vk: VkProxyClient, form: WallPostForm, onClose: () => void) {
  const cache = useQueryClient();
  const isOpen = useMounted();
  const [isSaving, setIsSaving] = useState(false);

  async function write() {
    const { post, ...fields } = form.store.getState();
    const references = fields.attachments.map(({ vk_ref }) => vk_ref ?? '');
    const attachments = buildWallEditAttachments(post.attachments, references);
    const isRisky = post.attachments.length > 0 && attachments.attachments === undefined;
    if (isRisky && !(await showConfirm(RISK_ATTACHMENTS))) return;
    const now = await findPost(vk, post);
    if (!now) {
      await showPost(cache, post, undefined);
      return copyTextOfDeletedRecord(POST_GONE_TEXT, fields.text);
    }
    const source = fields.source.trim();
    const edit = {
      message: fields.text,
      ...attachments,
      close_comments: flag(fields.isClosed),
      signed: flag(fields.isSigned),
      mark_as_ads: flag(fields.isAd),
      ...(source && { copyright: source }),
      ...(fields.topic > 0 && { topic_id: fields.topic }),
    } as const;
    // An earlier save may have arrived without the app seeing its end.
    const isOthers =
      !isDeepEqual(editedPartOf(now), editedPartOf(post)) && !isAsSent(now, post, edit);
    if (isOthers && !(await showConfirm(REPLACE))) return;
    const edited = await editWallPost(cache, vk, post, edit);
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

const REPLACE = {
  title: 'Запись уже изменили',
  message: 'Пока вы её правили, она изменилась во ВКонтакте. Заменить её вашим вариантом?',
  yes: 'Заменить',
  isDestructive: true,
};

const RISK_ATTACHMENTS = {
  title: 'Вложения могут пропасть',
  message:
    'В записи есть вложения, которые Razude не может передать ВКонтакте заново. Останутся ли они после правки, неизвестно. Надёжнее исправить запись в самом ВКонтакте.',
  yes: 'Всё равно сохранить',
  isDestructive: true,
};
