import { GroupChoice } from '@/post/group/GroupChoice';
import { moveToGroup } from '../session/moveToGroup';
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
      name={groupName || 'Группа не выбрана'}
      canChange={canChangeGroup}
      disabled={isBusy}
      onChange={select}
    />
  );
}
