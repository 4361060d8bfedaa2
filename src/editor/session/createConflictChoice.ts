import { clientErrorStatus } from '@/core/api/writeOutcome';
import { isSameCommunity } from '@/core/community/communityIds';
import { tellError } from '@/core/errors/tellError';
import { toast } from '@/core/toast';
import { copyOwnText } from '@/drafts/copyOwnText';
import { stripGroupBoundAttachments } from '@/post/group/groupBoundAttachments';
import type { GarageItem } from '@/records/posts/garage';
import type { EditedPost } from './createEditedPost';
import { getEditorText } from './createPostDraft';
import { hasOwnContent, orphanedEditsFound } from './unsavedEdits';

type Options = {
  fetchFresh: () => Promise<GarageItem | undefined>;
  /** Whether an editor is on screen, so that the user can be asked. */
  isOpen: () => boolean;
  /** Called when the post turns out to be deleted, so that there is nothing left to choose. */
  onDeleted: (error: unknown) => void;
  /** Keeps the user's edits on the device when the editor goes on without them. */
  leaveBehind: () => Promise<void>;
};

/** Resolves conflicts: what becomes of the user's edits once somebody else has changed the post. */
export function createConflictChoice(
  { store, queue, startFrom, unsavedEdits }: EditedPost,
  { fetchFresh, isOpen, onDeleted, leaveBehind }: Options,
) {
  const getConflict = () => store.getState().edit.conflict;

  /** A published post isn't changed any more: edits that came too late are offered as a new post. */
  async function switchToPublished(sent: GarageItem) {
    const edits = unsavedEdits();
    const isContent = edits !== undefined && hasOwnContent(edits);
    if (isContent) await leaveBehind();
    startFrom(sent);
    if (isContent) orphanedEditsFound.fire();
    else if (edits) toast.info('Пост уже вышел без последних правок');
  }

  /** Replaces the user's edits by the newer version. Their text is copied to the clipboard; false if that fails. */
  async function switchToNewer(newer: GarageItem): Promise<boolean> {
    if (isPublished(newer)) {
      await switchToPublished(newer);
      return true;
    }
    const own = store.getState().draft.text.read();
    const isOwnText = own.trim() !== '' && own !== getEditorText(newer);
    try {
      // An empty text would only replace what the user has in the clipboard.
      if (isOwnText) await copyOwnText(own);
    } catch {
      toast.error('Не удалось скопировать ваш текст. Правки остались в редакторе');
      return false;
    }
    startFrom(newer);
    if (isOwnText) toast.info('Ваш текст скопирован');
    return true;
  }

  /** The newest version, to carry out the user's choice. */
  async function fetchForChoice(): Promise<GarageItem | undefined> {
    try {
      const fresh = await fetchFresh();
      if (!fresh && isOpen()) toast.error('Запись недоступна. Обновите Гараж');
      return fresh;
    } catch (error) {
      if (clientErrorStatus(error) === 404) {
        queue.deferConflict();
        onDeleted(error);
      } else if (isOpen()) tellError(error);
      return undefined;
    }
  }

  async function resolveConflict(choice: (fresh: GarageItem) => Promise<unknown>) {
    if (!getConflict() || store.getState().isResolvingConflict) return;
    store.setState({ isResolvingConflict: true });
    // Pressing a button of the question blurs a text field, which saves it.
    await queue.untilIdle();
    const fresh = await fetchForChoice();
    if (fresh) await choice(fresh);
    store.setState({ isResolvingConflict: false });
  }

  return {
    switchToNewer,

    /** A save has met a newer version. True if that is published, so that it is shown; false to ask the user. */
    async handleConflict(newer: GarageItem | undefined): Promise<boolean> {
      if (newer && isPublished(newer)) return switchToNewer(newer);
      if (!isOpen()) toast.error('Запись изменил другой человек — последние правки не сохранены');
      return false;
    },

    /** Saves the user's edits over the newer version, unless that has been published meanwhile. */
    keepOwn: () =>
      resolveConflict(async (fresh) => {
        const { draft, edit } = store.getState();
        const { conflict, base } = edit;
        if (isPublished(fresh)) return switchToNewer(fresh);
        if (!conflict) return;
        const { patch: own, rev = fresh.edit_rev } = conflict;
        // Polls and goods belong to a community, so they can't follow the post to another one.
        const isMoved =
          base.target_group !== null && !isSameCommunity(fresh.target_group, base.target_group);
        const { attachments } = draft.store.getState();
        const { kept, removed } = stripGroupBoundAttachments(isMoved ? attachments : []);
        const patch = isMoved && own.attachments ? { ...own, attachments: kept } : own;
        const saved = await queue.overwrite(patch, rev);
        if (saved && removed.length > 0) draft.leaveBehind(removed);
      }),

    viewNewer: () => resolveConflict(switchToNewer),

    /** Closes the question: the edits are retried with the next save, which will ask again. */
    cancelConflict() {
      if (getConflict() && !store.getState().isResolvingConflict) queue.deferConflict();
    },
  };
}

export const isPublished = ({ status }: GarageItem) => status === 'sent';
