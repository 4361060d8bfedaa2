import { isSameCommunity } from '@/core/community/communityIds';
import { toast } from '@/core/toast';
import { deleteDraft } from '@/drafts/draftStore';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import { quoteText } from '@/text/quoteText';
import { sanitizeText } from '@/ui/format/sanitizeText';
import type { OpenDraft } from '../draft/createOpenDraft';
import { bringOwnDrafts, type CreativityDraftBackup, loadDraftBackups } from './draftBackups';

type Saving = {
  /** Another composer has the draft. */
  isInUse: (draftId: string) => boolean;
  /** Resolves once it is known whether the restored draft was saved already. */
  checkRequest: () => Promise<void>;
};

/** Brings back what was left unsaved on the device, or the one draft that `handed` names. */
export async function recoverDrafts(
  open: OpenDraft,
  handed: CreativityDraft | undefined,
  { isInUse, checkRequest }: Saving,
) {
  const { draftStore, text, host, hasWork, canComeBack } = open;

  async function restoreStored() {
    const left = (await loadDraftBackups(draftStore)).filter(({ id }) =>
      handed ? id === handed.id : !isInUse(id),
    );
    open.markRead();
    if (handed && text.read() !== sanitizeText(handed.text)) return;
    // One that was cleared never takes a new post to another community.
    const isHere = ({ community }: CreativityDraftBackup) =>
      !community || isSameCommunity(community, host().activeGroupId);
    const cleared = left.filter((backup) => backup.isCleared && isHere(backup)).reverse();
    // Only the latest comes back, after all others.
    for (const { id } of cleared.slice(1)) void deleteDraft(draftStore, id);
    const drafts = [
      ...left.filter(({ isCleared }) => !isCleared).reverse(),
      ...cleared.slice(0, 1),
    ];
    // If a restored draft turns out to be saved already, the one before it is next.
    for (const backup of drafts) {
      const isBegun = hasWork() || (backup.isCleared && canComeBack());
      if (!open.isOpen() || (!handed && isBegun)) return;
      open.restore(backup);
      if (!handed && !backup.isCleared) tellRestored();
      await checkRequest();
      await open.flush();
    }
  }

  /** Written for a team that the user has lost. He has no garage of his own in which he would find it. */
  function offerText(left: string) {
    const take = async () => {
      await bringOwnDrafts(draftStore);
      if (!open.isOpen() || hasWork()) toast.info('Текст ждёт под кнопкой «+»');
      else await restoreStored();
    };
    const message = `Остался ваш текст из другой команды: ${quoteText(left)}`;
    toast.info(message, { label: 'Взять сюда', onPress: () => void take() }, 6000);
  }

  /** Names the community of a draft that wasn't begun for the active one. */
  function tellRestored() {
    const target = open.target();
    const isElsewhere = target && target.group_id !== host().activeGroupId;
    toast.info(`Черновик восстановлен${isElsewhere ? `: ${target.display_name}` : ''}`);
  }

  if (handed && !handed.id) return;
  const { scope, hasOwnGroups } = host();
  if (scope.kind === 'shared' && !hasOwnGroups) {
    const left = await bringOwnDrafts(draftStore, scope.communityId);
    if (left) offerText(left);
  }
  await restoreStored();
}
