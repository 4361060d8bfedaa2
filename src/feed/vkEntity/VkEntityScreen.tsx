/*
 * Shows one VK page: its head, then its wall or a reason why there is none. Two queries run one
 * after the other, since the wall waits until the info says that the page is open. Their results
 * decide between three views: a hint that VK access is lacking, a notice under the head, or the
 * list of posts. Under a post in the list stand its import buttons, and opening images, authors,
 * comments or drafts goes through the actions shared with the other found posts.
 */
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import { VkApiError } from '@/core/api/VkApiError';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import { describeLeftOut } from '@/post/attachmentKinds';
import { WallPostCard } from '@/post/published/WallPostCard';
import type { WallPost } from '@/records/vk/vk';
import { IconButton } from '@/ui/kit/IconButton';
import { ScreenHeader } from '@/ui/layout/ScreenHeader';
import { EmptyState } from '@/ui/list/EmptyState';
import { QueryList } from '@/ui/list/QueryList';
import { type Authors, NO_AUTHORS } from '@/vk/authors';
import { useAdminVkApi, useIsVkMissing } from '@/vk/useAdminVkApi';
import { getPostKey } from '@/vk/wallPost';
import { FoundScreen } from '../FoundScreen';
import { ImportActions } from '../ImportActions';
import { useFoundScreen } from '../useFoundScreen';
import { useImportTarget, useImportToGarage } from '../useImportToGarage';
import { extractPostContent, getPostSource, hasContent } from './extractPostContent';
import {
  makeFallbackInfo,
  useVkEntityInfo,
  useVkEntityWall,
  type VkEntityInfo,
  type VkEntityRef,
} from './useVkEntity';
import { VkEntityHeader } from './VkEntityHeader';

/**
 * `onBack` is taken off in the component's parameters, so that the rest is a plain reference to
 * the page and can go to the info query as it is.
 */
type Props = VkEntityRef & { onBack: () => void };

/** A VK profile or community with its wall, whose posts can be imported into the garage or a draft. */
export function VkEntityScreen({ onBack, ...ref }: Props) {
  const { ownerId } = ref;
  const vk = useAdminVkApi();
  const info = useVkEntityInfo(vk, ref);
  // While the info is still loading, the comparison gives false and the wall is not requested.
  // Info made from an unreadable reply counts as open, so the wall is tried then too.
  const wall = useVkEntityWall(vk, ownerId, info.data?.access === 'open');
  const { actions, screen } = useFoundScreen();
  const isVkMissing = useIsVkMissing();

  // Until VK answers, and also if it fails to, the head is built from the name and picture that
  // came with the navigation.
  const head = info.data ?? makeFallbackInfo(ref);
  const authors = wall.data?.authors ?? NO_AUTHORS;
  // The wall's error counts only while no posts are loaded. If page one is on the screen and a
  // later request fails, the posts stay instead of giving way to a notice.
  const notice = explainMissingPosts(info, wall.data ? null : wall.error);
  const isClosed = info.data !== undefined && info.data.access !== 'open';
  // For a closed page just the info is asked again. If it now says that the page is open, the wall
  // query is enabled by the next render and can load by itself.
  const refresh = () => Promise.all([info.refetch(), !isClosed && wall.refetch()]);

  return (
    <FoundScreen {...screen}>
      <ScreenHeader title={head.type === 'profile' ? 'Профиль' : 'Группа'} onBack={onBack}>
        <IconButton
          icon={RefreshCw}
          label="Обновить"
          busy={info.isRefetching || (wall.isRefetching && !wall.isFetchingNextPage)}
          onPress={() => void refresh()}
        />
      </ScreenHeader>
      {isVkMissing ? (
        <EmptyState
          title="Нет VK-токена"
          subtitle="Внутренний просмотр VK требует подключенный VK-доступ"
        />
      ) : notice ? (
        <>
          <VkEntityHeader info={head} />
          <EmptyState {...notice} />
        </>
      ) : (
        <QueryList
          // The wall is requested only once it is known that it is open.
          query={info.data ? wall : info}
          items={wall.data?.items ?? []}
          keyExtractor={getPostKey}
          hasOwnHeader
          header={<VkEntityHeader info={head} total={wall.data?.total ?? 0} />}
          renderItem={({ item }) => (
            <WallPostCard
              post={item}
              authors={authors}
              onPress={({ owner_id, id }) => actions.openComments(owner_id, id)}
              onOpenAuthor={(id, { name, avatar }) => actions.openOwner(id, name, avatar)}
              onOpenImage={actions.openImage}
              onOpenRef={actions.openRef}
              footer={
                <VkEntityPostActions
                  post={item}
                  authors={authors}
                  onToCreativity={actions.openDraft}
                />
              }
            />
          )}
          empty={{ title: 'Записей нет', subtitle: 'VK не вернул записи для этой страницы' }}
          onRefresh={refresh}
        />
      )}
    </FoundScreen>
  );
}

type VkEntityPostActionsProps = {
  post: WallPost;
  authors: Authors;
  /**
   * Gets the draft and, apart from it, the attachments that didn't fit into it. They are passed as
   * a list, while the garage button turns its own list into a sentence first.
   */
  onToCreativity: (draft: CreativityDraft, leftOut: readonly { type: string }[]) => void;
};

/** The import buttons of a post on a VK wall. */
function VkEntityPostActions({ post, authors, onToCreativity }: VkEntityPostActionsProps) {
  const toGarage = useImportToGarage();
  const groupId = useImportTarget();
  // One split serves both buttons. `hasContent` then decides whether importing is offered: a post
  // with a poll and no text has nothing to bring along, so `canImport` is false.
  const content = extractPostContent(post);
  const source = getPostSource(post, authors);
  const { text, garageAttachments, photoUrls, videoAttachments, leftOut } = content;
  return (
    <ImportActions
      postUrl={source.sourceUrl}
      groupId={groupId}
      canImport={hasContent(content)}
      onToGarage={() =>
        void toGarage(
          {
            text,
            attachments: garageAttachments,
            source_url: source.sourceUrl,
            source_group_name: source.authorName,
          },
          describeLeftOut(leftOut.garage),
        )
      }
      onToCreativity={() =>
        onToCreativity({ text, attachments: photoUrls, videoAttachments, ...source }, leftOut.draft)
      }
    />
  );
}

/**
 * The part of the info query that matters here. Data and error can both be set, for instance when
 * a refetch fails after an earlier success.
 */
type Info = { data: VkEntityInfo | undefined; error: Error | null };

/** VK's errors "access denied" and "this profile is private". */
const CLOSED = [15, 30];

/** Says why no posts can be shown; null if there may be some. */
function explainMissingPosts({ data, error }: Info, wallError: Error | null) {
  // Data is looked at before the error, so a failed refetch doesn't hide a page that is already
  // known.
  if (!data) {
    // Only a definite answer from VK becomes a notice. For any other failure, or while the info is
    // loading, null lets the screen pass the info query to the list in place of the wall.
    if (!(error instanceof VkApiError) || error.isUnsure) return null;
    return {
      title: 'Не удалось открыть страницу',
      subtitle: 'VK не вернул данные профиля или группы',
    };
  }
  // Private and deactivated pages end here, before the wall's error is considered, as their wall
  // is not requested.
  if (data.access !== 'open') {
    return {
      title: data.accessMessage ?? 'Страница недоступна',
      subtitle: 'Razude не будет загружать записи, пока VK не даёт доступ к этой странице',
    };
  }
  // The info may say "open" and the wall still be refused. Code 15 or 30 gives the notice below;
  // another code gives null, and the wall query goes to the list with its error.
  if (!(wallError instanceof VkApiError) || !CLOSED.includes(wallError.code)) return null;
  return {
    title: data.type === 'profile' ? 'Профиль приватный' : 'Записи недоступны',
    subtitle: 'VK не разрешил загрузить записи этой страницы',
  };
}
