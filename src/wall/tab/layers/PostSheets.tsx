import type { CommunityPost } from '../../data/communityPost';
import type { WallDeleteTimer } from '../../data/deleteTimers';
import type { WallFeed } from '../list/useWallFeed';
import type { useWallActions } from '../useWallActions';
import { DeleteTimerSheet } from './DeleteTimerSheet';
import { PostMenu } from './PostMenu';
import { PostStatsSheet } from './PostStatsSheet';

/** The sheet that is open, for a post as it was pressed. */
export type PostSheet = {
  kind: 'menu' | 'timer' | 'stats';
  post: CommunityPost;
  timer: WallDeleteTimer | undefined;
};

type Props = {
  sheet: PostSheet | null;
  onChange: (change: (sheet: PostSheet | null) => PostSheet | null) => void;
  /** Whose wall is shown. */
  groupId: string;
  feed: WallFeed;
  actions: ReturnType<typeof useWallActions>;
  onEdit: (post: CommunityPost) => void;
};

/** The sheets that act on one post, also once another community's wall is shown. */
export function PostSheets({ sheet, onChange, groupId, feed, actions, onEdit }: Props) {
  // Another community's wall, shown by now, knows nothing of it.
  const timer = sheet?.post.group_id === groupId ? feed.timerOf(sheet.post) : sheet?.timer;
  const postFor = (kind: PostSheet['kind']) =>
    sheet?.kind === kind ? feed.currentOf(sheet.post) : null;
  const open = (kind: PostSheet['kind']) => (post: CommunityPost) =>
    onChange(() => ({ kind, post, timer }));
  // A menu closes itself after a press, by which time another sheet may be open.
  const close = (kind: PostSheet['kind']) => () =>
    onChange((current) => (current?.kind === kind ? null : current));
  return (
    <>
      <PostMenu
        post={postFor('menu')}
        timer={timer}
        onWrite={actions.write}
        onStats={open('stats')}
        onEdit={onEdit}
        onSchedule={open('timer')}
        onCancelTimer={actions.cancelTimer}
        onClose={close('menu')}
      />
      <DeleteTimerSheet
        post={postFor('timer')}
        timer={timer}
        onSchedule={actions.schedule}
        onClose={close('timer')}
      />
      <PostStatsSheet post={postFor('stats')} onClose={close('stats')} />
    </>
  );
}
