import { extractErrorMessage } from '@/core/errors/errorTexts';
import { tellError } from '@/core/errors/tellError';
import { toast } from '@/core/toast';
import { writeClipboard } from '@/platform/clipboard';
import {
  describeRemovedAttachments,
  stripGroupBoundAttachments,
} from '@/post/group/groupBoundAttachments';
import type { GarageItem, GarageUpdate } from '@/records/posts/garage';
import type { EditedPost } from './createEditedPost';
import { textOf } from './createPostDraft';
import { hasOwnContent, orphanedEditsFound } from './unsavedEdits';

type Options = {
  readFresh: () => Promise<GarageItem | undefined>;
  save: (patch: GarageUpdate) => (revision: number) => Promise<GarageItem | undefined>;
  /** The editor is there to ask in. */
  isOpen: () => boolean;
  /** Leaves the user's edits on the device. */
  leaveBehind: () => Promise<void>;
};

/** What becomes of the user's edits once somebody else has changed the post. */
export function createConflictChoice(
  { store, writer, startFrom, unsavedEdits }: EditedPost,
  { readFresh, save, isOpen, leaveBehind }: Options,
) {
  const getConflict = () => store.getState().edit.conflict;

  /** What has gone out stays as it is: the edits that came too late become a new post. */
  async function showOut(sent: GarageItem) {
    const edits = unsavedEdits();
    const isContent = edits !== undefined && hasOwnContent(edits);
    if (isContent) await leaveBehind();
    startFrom(sent);
    if (isContent) orphanedEditsFound.fire();
    else if (edits) toast.info('Пост уже вышел без последних правок');
  }

  /** The newer version takes the place of the user's edits, whose text goes to the clipboard. */
  async function showInstead(newer: GarageItem): Promise<boolean> {
    if (isOut(newer)) {
      await showOut(newer);
      return true;
    }
    const own = store.getState().draft.text.read();
    const isOwnText = own.trim() !== '' && own !== textOf(newer);
    try {
      // An empty text would only push out what the user may have put there himself.
      if (isOwnText) await writeClipboard(own);
    } catch (error) {
      toast.error(extractErrorMessage(error));
      return false;
    }
    startFrom(newer);
    if (isOwnText) toast.info('Ваш текст скопирован');
    return true;
  }

  /** The stored post for the choice; tells why when there is none. */
  async function readForChoice(): Promise<GarageItem | undefined> {
    try {
      const fresh = await readFresh();
      if (!fresh && isOpen()) toast.error('Запись недоступна. Обновите Гараж');
      return fresh;
    } catch (error) {
      if (isOpen()) tellError(error);
      return undefined;
    }
  }

  async function settle(choice: (fresh: GarageItem) => Promise<unknown>) {
    if (!getConflict() || store.getState().isSettling) return;
    store.setState({ isSettling: true });
    // A field that was left for the choice may still be on its way.
    await writer.untilIdle();
    const fresh = await readForChoice();
    if (fresh) await choice(fresh);
    store.setState({ isSettling: false });
  }

  return {
    showInstead,

    /** What has been sent stays sent, so there is nothing to choose then: false leaves the choice to the user. */
    async meetNewer(newer: GarageItem | undefined): Promise<boolean> {
      if (newer && isOut(newer)) return showInstead(newer);
      if (!isOpen()) toast.error('Запись изменил другой человек — последние правки не сохранены');
      return false;
    },

    /** The user's edits win over the newer version, unless that has gone out meanwhile. */
    keepOwn: () =>
      settle(async (fresh) => {
        const { conflict, base } = store.getState().edit;
        if (isOut(fresh)) return showInstead(fresh);
        if (!conflict) return;
        const { patch: own, rev = fresh.edit_rev } = conflict;
        // What VK made for the former community can't come along to one that the post was moved to.
        const isMoved = base.target_group !== null && fresh.target_group !== base.target_group;
        const { kept, removed } = stripGroupBoundAttachments((isMoved && own.attachments) || []);
        const patch = removed.length > 0 ? { ...own, attachments: kept } : own;
        const saved = await writer.write(patch, 'keep', () => save(patch)(rev));
        const notice = describeRemovedAttachments(removed);
        if (saved && notice) toast.info(notice);
      }),

    viewNewer: () => settle(showInstead),

    /** Decides later: the edits wait for the next save. */
    cancelConflict() {
      if (getConflict() && !store.getState().isSettling) writer.putOff();
    },
  };
}

export const isOut = ({ status }: GarageItem) => status === 'sent';
