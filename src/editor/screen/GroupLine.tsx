import { GroupChoice } from '@/post/group/GroupChoice';
import { stripGroupBoundAttachments } from '@/post/group/groupBoundAttachments';
import { withTeam } from '@/post/group/withTeam';
import type { EditSession } from '../session/createEditSession';
import type { PostEditor } from './usePostEditor';

/** A post that has not gone out yet can be moved to another community. */
export function GroupLine({ editor }: { editor: PostEditor }) {
  const { session, env, groupName, canChangeGroup, isBusy } = editor;

  function select(groupId: string) {
    if (canChangeGroup && groupId !== env.groupId) void moveToGroup(session, groupId);
  }

  return (
    <GroupChoice
      groupId={env.groupId}
      name={groupName ? withTeam(groupName, env.teamName) : null}
      canChange={canChangeGroup}
      disabled={isBusy}
      onChange={select}
    />
  );
}

/** Polls and goods belong to a community: they stay behind. */
async function moveToGroup(session: EditSession, groupId: string): Promise<void> {
  const { draft, isSaving, isUploading } = session.store.getState();
  if (isSaving || isUploading) return;
  const { kept, removed } = stripGroupBoundAttachments(draft.store.getState().attachments);
  // The stored post can still have one that is taken off here, but not saved yet.
  const isStored =
    stripGroupBoundAttachments(session.getItem().post_attachments).removed.length > 0;
  const attachments = removed.length > 0 || isStored ? { attachments: kept } : {};
  session.store.setState({ isSaving: true });
  const moved = await session.changeWithoutRetry({ target_group: groupId, ...attachments });
  session.store.setState({ isSaving: false });
  if (moved && removed.length > 0) draft.leaveBehind(removed);
}
