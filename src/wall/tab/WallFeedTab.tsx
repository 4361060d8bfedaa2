import { useQueryClient } from '@tanstack/react-query';
import { Image } from 'expo-image';
import { type ReactNode, type Ref, useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { copyAnswerOfDeletedPost } from '@/comments/answers/answers';
import { WallPostDetail } from '@/comments/thread/WallPostDetail';
import { useRefetchOnReturn } from '@/core/cache/listFreshness';
import { toast } from '@/core/toast';
import { PERSONAL_SCOPE, scopeKey } from '@/garage/data/scope/garageScope';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { WallPostCard } from '@/post/published/WallPostCard';
import { useOpenVkEntity } from '@/text/links/useOpenVkEntity';
import { ImageViewer } from '@/ui/ImageViewer';
import { OpenedPage } from '@/ui/layout/OpenedPage';
import { UnderLayer } from '@/ui/layout/UnderLayer';
import type { EmptyText } from '@/ui/list/EmptyState';
import { type ListHandle, QueryList } from '@/ui/list/QueryList';
import { useFrozenWhileTouched } from '@/ui/list/useFrozenWhileTouched';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { useImageViewer } from '@/ui/useImageViewer';
import { type Authors, joinAuthors } from '@/vk/authors';
import { useGroupInfo } from '@/vk/community';
import { useAdminVkApi } from '@/vk/useAdminVkApi';
import { getPostKey, type PostRef } from '@/vk/wallPost';
import { postChanged, postsDeleted } from '../data/cachedWall';
import type { CommunityPost } from '../data/communityPost';
import { WALL_KEYS } from '../data/wallKeys';
import { recoverWallEdits } from '../edit/recoverWallEdits';
import { WallPostEditModal } from '../edit/WallPostEditModal';
import { type PostSheet, PostSheets } from './layers/PostSheets';
import type { WallView } from './list/buildWallList';
import { useWallFeed, type WallFeed } from './list/useWallFeed';
import { WallNotes } from './list/WallNotes';
import { useWallActions } from './useWallActions';

/** The open post. Its authors are kept because `feed` may reload without them. */
type Detail = { post: CommunityPost; authors: Authors };

type Props = {
  groupId: string;
  view: WallView;
  /** Whether the tab is visible. Its sheets are hidden while it isn't. */
  isInFront: boolean;
  ref: Ref<ListHandle>;
  /** The header above the list. */
  children: ReactNode;
};

/** The list of a community's posts, with the layers that open from it. */
export function WallFeedTab({ groupId: activeId, view, isInFront, ref, children }: Props) {
  const vk = useAdminVkApi();
  const [detail, setDetail] = useState<Detail | null>(null);
  const [edited, setEdited] = useState<CommunityPost | null>(null);
  // While a post is open, keep the feed of its community, which updates the post, even after a switch.
  const groupId = (detail?.post ?? edited)?.group_id ?? activeId;
  const feed = useWallFeed(vk, groupId, view);
  const actions = useWallActions(vk);
  const { setPendingDraft, goToTab } = useNavigationActions();
  const { openRef, openOwner } = useOpenVkEntity();
  const viewer = useImageViewer();
  const [sheet, setSheet] = useState<PostSheet | null>(null);
  const { held: posts, handlers } = useFrozenWhileTouched(feed.shown.posts);

  useRefetchOnReturn(WALL_KEYS.posts(groupId), isInFront);

  function writePost() {
    setPendingDraft({ text: '', groupId });
    goToTab('garage');
  }

  const cache = useQueryClient();
  const openLastDraft = useEffectEvent(() => {
    setPendingDraft({ text: '', garage: scopeKey(PERSONAL_SCOPE) });
    goToTab('garage');
  });
  useEffect(() => {
    if (vk) recoverWallEdits(cache, vk, () => openLastDraft()).catch(() => {});
  }, [cache, vk]);

  const openMenu = (post: CommunityPost) =>
    setSheet({ kind: 'menu', post, timer: feed.findTimer(post) });

  const closeDeletedDetail = useEffectEvent((gone: readonly PostRef[]) => {
    if (!detail || !gone.some((post) => getPostKey(post) === getPostKey(detail.post))) return;
    setDetail(null);
    // The editor itself says what became of its post.
    if (edited) return;
    void copyAnswerOfDeletedPost(getPostKey(detail.post)).then((isTold) => {
      if (!isTold) toast.info('Запись удалена');
    });
  });
  useEffect(() => postsDeleted.listen((gone) => closeDeletedDetail(gone)), []);
  useEffect(
    () =>
      postChanged.listen((post) =>
        setDetail((open) =>
          open && getPostKey(open.post) === getPostKey(post) ? { ...open, post } : open,
        ),
      ),
    [],
  );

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
            keyExtractor={getPostKey}
            renderItem={({ item }) => (
              <View style={actions.busy.includes(getPostKey(item)) && styles.busy}>
                <WallPostCard
                  post={item}
                  authors={feed.authors}
                  reachStats={feed.reach.data.get(item.id)}
                  showsReach={view.sortMode === 'reach'}
                  deleteAt={feed.findTimer(item)?.delete_at}
                  searchQuery={view.searchQuery}
                  onPress={(post) => setDetail({ post, authors: feed.authors })}
                  onMenuPress={openMenu}
                  onOpenAuthor={(id, { name, avatar }) => openOwner(id, name, avatar)}
                  onOpenImage={viewer.open}
                  onOpenRef={openRef}
                />
              </View>
            )}
            header={
              <>
                <WallVariablesHeader groupId={groupId} />
                <WallNotes feed={feed} view={view} />
              </>
            }
            empty={getEmptyText(feed, view, writePost)}
            onRefresh={feed.refresh}
          />
        </View>
      </UnderLayer>
      {detail && (
        <OpenedPage>
          <UnderLayer isCovered={edited !== null} style={styles.fill}>
            <WallPostDetail
              key={getPostKey(detail.post)}
              post={feed.findCurrent(detail.post)}
              authors={joinAuthors([detail.authors, feed.authors])}
              groupId={detail.post.group_id}
              startsAtComments
              onMenuPress={openMenu}
              onBack={() => setDetail(null)}
            />
          </UnderLayer>
        </OpenedPage>
      )}
      {edited && vk && (
        <OpenedPage>
          <WallPostEditModal
            key={getPostKey(edited)}
            post={edited}
            vk={vk}
            onClose={() => setEdited((open) => (open === edited ? null : open))}
          />
        </OpenedPage>
      )}
      <PostSheets
        sheet={isInFront ? sheet : null}
        onChange={setSheet}
        groupId={groupId}
        feed={feed}
        actions={actions}
        onEdit={setEdited}
      />
      <ImageViewer {...viewer.shown} />
    </>
  );
}

/** VK scales covers to 1590 x 400. */
const USUAL_RATIO = 1590 / 400;

/** The community's cover, into which the service can draw variables. */
function WallVariablesHeader({ groupId }: { groupId: string }) {
  const { width } = useWindowDimensions();
  const { colors } = useAppTheme();
  const { data: info, isLoading } = useGroupInfo(useAdminVkApi(), groupId);
  // Most communities have a cover: reserve its space, or the posts would jump down when it appears.
  if (isLoading) {
    const placeholder = { aspectRatio: USUAL_RATIO, backgroundColor: colors.g1 };
    return (
      <View style={styles.header}>
        <View style={[styles.cover, placeholder]} />
      </View>
    );
  }
  if (!info?.cover?.enabled) return null;
  const images = [...info.cover.images].sort((a, b) => b.width - a.width);
  const [widest] = images;
  if (!widest) return null;
  const { url } = images.find((image) => image.width <= width * 2) ?? widest;
  return (
    <View style={styles.header}>
      <Image
        source={url}
        recyclingKey={url}
        cachePolicy="memory-disk"
        contentFit="cover"
        accessibilityLabel="Обложка сообщества"
        style={[styles.cover, { aspectRatio: widest.width / widest.height || 2.5 }]}
      />
    </View>
  );
}

function getEmptyText(
  { missingPages, timed, searchFurther }: WallFeed,
  { sortMode, searchQuery }: WallView,
  writePost: () => void,
): EmptyText | null {
  if (missingPages !== 'none' || timed.isLoading) return null;
  if (searchQuery.trim() !== '') {
    const isPartial = sortMode === 'new' && searchFurther;
    return { title: isPartial ? 'Пока ничего не найдено' : 'Ничего не найдено' };
  }
  if (sortMode === 'delete_timer') return { title: 'Нет записей с таймером удаления' };
  if (sortMode !== 'new') return { title: 'За этот период постов нет' };
  return { title: 'Стена пуста', action: { title: 'Написать пост', onPress: writePost } };
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  busy: { opacity: 0.5 },
  // On phones a margin below the picture itself, which has an aspect ratio, would make it narrower.
  header: { paddingHorizontal: Spacing.lg, paddingBottom: Spacing.sm },
  cover: { borderRadius: Radius.card },
});
