import type { CommunityPost } from '../../data/communityPost';
import type { WallDeleteTimer } from '../../data/deleteTimers';
import type { WallFeed } from '../list/useWallFeed';
import type { useWallActions } from '../useWallActions';
import { PostStatsModal } from './PostStatsModal';
import { WallDeleteTimerSheet } from './WallDeleteTimerSheet';
import { WallPostMenu } from './WallPostMenu';

/** The open sheet, with the post and its timer as they were when it was opened. */
export type PostSheet = {
  kind: 'menu' | 'timer' | 'stats';
  post: CommunityPost;
  timer: WallDeleteTimer | undefined;
};

type Props = {
  sheet: PostSheet | null;
  onChange: (change: (sheet: PostSheet | null) => PostSheet | null) => void;
  /** The community whose wall `feed` holds. */
  groupId: string;
  feed: WallFeed;
  actions: ReturnType<typeof useWallActions>;
  onEdit: (post: CommunityPost) => void;
};

/** The sheets for one post. They stay usable after a switch to another community. */
export function PostSheets({ sheet, onChange, groupId, feed, actions, onEdit }: Props) {
  // After a switch to another community `feed` no longer has this post's timer.
  const timer = sheet?.post.group_id === groupId ? feed.findTimer(sheet.post) : sheet?.timer;
  const getPost = (kind: PostSheet['kind']) =>
    sheet?.kind === kind ? feed.findCurrent(sheet.post) : null;
  const open = (kind: PostSheet['kind']) => (post: CommunityPost) =>
    onChange(() => ({ kind, post, timer }));
  // The menu calls `onClose` after its action, which may already have opened another sheet.
  const close = (kind: PostSheet['kind']) => () =>
    onChange((current) => (current?.kind === kind ? null : current));
  return (
    <>
      <WallPostMenu
        post={getPost('menu')}
        timer={timer}
        onWrite={actions.write}
        onStats={open('stats')}
        onEdit={onEdit}
        onSchedule={open('timer')}
        onCancelTimer={actions.cancelTimer}
        onClose={close('menu')}
      />
      <WallDeleteTimerSheet
        post={getPost('timer')}
        timer={timer}
        onSchedule={actions.schedule}
        onClose={close('timer')}
      />
      <PostStatsModal post={getPost('stats')} onClose={close('stats')} />
    </>
  );
}
