import { type ReactNode, type Ref, useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { WallPostDetail } from '@/comments/thread/WallPostDetail';
import { WallPostCard } from '@/post/published/WallPostCard';
import { useOpenVkEntity } from '@/text/useOpenVkEntity';
import { ImageViewer } from '@/ui/ImageViewer';
import { UnderLayer } from '@/ui/layout/UnderLayer';
import { type ListHandle, QueryList } from '@/ui/list/QueryList';
import { useHeldUnderTouch } from '@/ui/list/useHeldUnderTouch';
import { toast } from '@/ui/toast';
import { useImageViewer } from '@/ui/useImageViewer';
import { type Authors, joinAuthors } from '@/vk/authors';
import { useAdminVkApi } from '@/vk/useAdminVkApi';
import { type PostRef, postKey } from '@/vk/wallPost';
import { postsGone } from '../data/changeWall';
import type { CommunityPost } from '../data/communityPost';
import type { WallDeleteTimer } from '../data/deleteTimers';
import { WallPostEditor } from '../edit/WallPostEditor';
import { DeleteTimerSheet } from './layers/DeleteTimerSheet';
import { PostMenu } from './layers/PostMenu';
import { PostStatsSheet } from './layers/PostStatsSheet';
import type { WallView } from './list/buildWallList';
import { useWallFeed, type WallFeed } from './list/useWallFeed';
import { WallCover } from './list/WallCover';
import { WallNotes } from './list/WallNotes';
import { useWallActions } from './useWallActions';

type Layer = {
  kind: 'menu' | 'timer' | 'stats';
  post: CommunityPost;
  timer: WallDeleteTimer | undefined;
};

/** The post whose comments are open, with what its wall knew of its authors. */
type Detail = { post: CommunityPost; authors: Authors };

type Props = {
  groupId: string;
  view: WallView;
  /** Its sheets are closed while it is not, and open again with it. */
  isInFront: boolean;
  ref: Ref<ListHandle>;
  /** What stands above the posts. */
  children: ReactNode;
};

/** The posts of a community's wall, and the sheets that act on one of them. */
export function WallFeedTab({ groupId, view, isInFront, ref, children }: Props) {
  const vk = useAdminVkApi();
  const feed = useWallFeed(vk, groupId, view);
  const actions = useWallActions(vk);
  const { openRef, openOwner } = useOpenVkEntity();
  const viewer = useImageViewer();
  const [layer, setLayer] = useState<Layer | null>(null);
  const [detail, setDetail] = useState<Detail | null>(null);
  const [edited, setEdited] = useState<CommunityPost | null>(null);
  const { held: posts, handlers } = useHeldUnderTouch(feed.shown.posts);

  const postFor = (kind: Layer['kind']) =>
    isInFront && layer?.kind === kind ? currentOf(layer.post, feed) : null;
  // Another community's wall, shown by now, knows nothing of it.
  const timerOf = (post: CommunityPost) =>
    post.group_id === groupId ? feed.timerOf(post) : layer?.timer;
  const open = (kind: Layer['kind']) => (post: CommunityPost) =>
    setLayer({ kind, post, timer: timerOf(post) });
  // A menu closes itself after a press, by which time another sheet may be open.
  const close = (kind: Layer['kind']) => () =>
    setLayer((current) => (current?.kind === kind ? null : current));
  const timer = layer ? timerOf(layer.post) : undefined;

  const closeDetailOf = useEffectEvent((gone: readonly PostRef[]) => {
    if (!detail || !gone.some((post) => postKey(post) === postKey(detail.post))) return;
    setDetail(null);
    toast.info('Запись удалена');
  });
  useEffect(() => postsGone.listen((gone) => closeDetailOf(gone)), []);

  return (
    <>
      <UnderLayer isCovered={detail !== null || edited !== null} style={styles.fill}>
        {children}
        <View style={styles.fill} {...handlers}>
          <QueryList
            key={groupId}
            ref={ref}
            query={view.sortMode === 'delete_timer' ? feed.timerList : feed.wall}
            items={posts}
            order={`${view.sortMode} ${view.periodDays} ${view.searchQuery}`}
            keyExtractor={postKey}
            renderItem={({ item }) => (
              <View style={actions.busy.includes(postKey(item)) && styles.busy}>
                <WallPostCard
                  post={item}
                  authors={feed.authors}
                  figures={feed.reach.data.get(item.id)}
                  deleteAt={feed.timerOf(item)?.delete_at}
                  searchQuery={view.searchQuery}
                  onPress={(post) => setDetail({ post, authors: feed.authors })}
                  onMenuPress={open('menu')}
                  onOpenAuthor={(id, { name, avatar }) => openOwner(id, name, avatar)}
                  onOpenImage={viewer.open}
                  onOpenRef={openRef}
                />
              </View>
            )}
            header={
              <>
                <WallCover groupId={groupId} />
                <WallNotes feed={feed} view={view} />
              </>
            }
            empty={emptyText(feed, view)}
            onRefresh={feed.refresh}
          />
        </View>
      </UnderLayer>
      {detail && (
        <UnderLayer isCovered={edited !== null} style={StyleSheet.absoluteFill}>
          <WallPostDetail
            key={postKey(detail.post)}
            post={currentOf(detail.post, feed)}
            authors={joinAuthors([detail.authors, feed.authors])}
            groupId={detail.post.group_id}
            startsAtComments
            onMenuPress={open('menu')}
            onBack={() => setDetail(null)}
          />
        </UnderLayer>
      )}
      {edited && vk && (
        <View style={StyleSheet.absoluteFill}>
          <WallPostEditor
            key={postKey(edited)}
            post={edited}
            vk={vk}
            onClose={() => setEdited((open) => (open === edited ? null : open))}
          />
        </View>
      )}
      <PostMenu
        post={postFor('menu')}
        timer={timer}
        onWrite={actions.write}
        onStats={open('stats')}
        onEdit={setEdited}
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
      <ImageViewer {...viewer.shown} />
    </>
  );
}

/** The post as it is now; as it was when it was pressed once another community's wall is shown. */
function currentOf(pressed: CommunityPost, { posts, timed }: WallFeed): CommunityPost {
  const isIt = (post: CommunityPost) => postKey(post) === postKey(pressed);
  return posts.find(isIt) ?? timed.data?.posts.find(isIt) ?? pressed;
}

function emptyText({ rest, timed }: WallFeed, { sortMode, searchQuery }: WallView) {
  if (rest !== 'none' || timed.isLoading) return null;
  if (searchQuery.trim() !== '') return { title: 'Ничего не найдено' };
  if (sortMode === 'delete_timer') return { title: 'Нет записей с таймером удаления' };
  return sortMode === 'new' ? { title: 'Стена пуста' } : { title: 'За этот период записей нет' };
}

const styles = StyleSheet.create({ fill: { flex: 1 }, busy: { opacity: 0.5 } });
