/*
 * Moves a post to another group in one change that also drops the attachments bound to the former
 * group, then takes those out of the open draft and tells the user. It does nothing during a save
 * or an upload.
 */
import { toast } from '@/core/toast';
import {
  describeRemovedAttachments,
  stripGroupBoundAttachments,
} from '@/post/group/groupBoundAttachments';
import type { EditSession } from './createEditSession';

/** Hands the post over to another community, without what VK made for the former one. */
export async function moveToGroup(session: EditSession, groupId: string): Promise<void> {
  const { draft, isSaving, isUploading } = session.store.getState();
  if (isSaving || isUploading) return;
  const { kept, removed } = stripGroupBoundAttachments(draft.store.getState().attachments);
  const attachments = removed.length > 0 ? { attachments: kept } : {};
  session.store.setState({ isSaving: true });
  const moved = await session.changeOnce({ target_group: groupId, ...attachments });
  session.store.setState({ isSaving: false });
  if (!moved || removed.length === 0) return;
  // The draft is read again because it can change during the await. Filtering by object identity
  // keeps attachments added meanwhile, which writing `kept` would lose.
  const left = draft.store.getState().attachments.filter((each) => !removed.includes(each));
  draft.change({ attachments: left });
  const notice = describeRemovedAttachments(removed);
  if (notice) toast.info(notice);
}
