import { GroupChoice } from '@/post/group/GroupChoice';
import { moveAttachments, stripGroupBoundAttachments } from '@/post/group/groupBoundAttachments';
import { withTeam } from '@/post/group/withTeam';
import type { EditSession } from '../session/createEditSession';
import type { PostEditor } from './usePostEditor';

/** A post that has not gone out yet can be moved to another community. */
export function GroupLine({ editor }: { editor: PostEditor }) {
  const { session, env, groupName, canChangeGroup, isBusy } = editor;

  function select(groupId: string) {
    if (canChangeGroup && groupId !== env.groupId) void moveToGroup(session, env.groupId, groupId);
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

/** Polls and goods belong to a community: they stay behind until the post returns to it. */
async function moveToGroup(session: EditSession, from: string | null, to: string): Promise<void> {
  const { draft, isSaving, isUploading, leftBehind } = session.store.getState();
  if (isSaving || isUploading) return;
  const now = draft.store.getState().attachments;
  const { kept, removed, returned, ...rest } = moveAttachments(now, leftBehind, from ?? '', to);
  // The stored post can still have one that is taken off here, but not saved yet.
  const isStored =
    stripGroupBoundAttachments(session.getItem().post_attachments).removed.length > 0;
  const isChanged = removed.length + returned.length > 0;
  const attachments = isChanged || isStored ? { attachments: [...kept, ...returned] } : {};
  session.store.setState({ isSaving: true });
  const moved = await session.changeWithoutRetry({ target_group: to, ...attachments });
  session.store.setState({ isSaving: false });
  if (!moved || !isChanged) return;
  session.store.setState(rest);
  draft.leaveBehind(removed, returned);
}
