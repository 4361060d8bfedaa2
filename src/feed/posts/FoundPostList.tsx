/*
 * Draws a list of found VK posts together with whatever can be opened from one of them. The caller
 * passes the query and, beside it, the posts already taken from it. Cards hand their post back
 * through callbacks: an import goes to `toGarage`, the other presses go to the actions of
 * `useFoundScreen`, whose state is spread into the `FoundScreen` around the list. The parser
 * decides how and for which community a post is imported, not what is listed.
 */
import type { ReactElement, ReactNode } from 'react';
import type { AnimatedRef } from 'react-native-reanimated';
import { toast } from '@/core/toast';
import type { Parser } from '@/records/parsers';
import type { EmptyText } from '@/ui/list/EmptyState';
import { QueryList } from '@/ui/list/QueryList';
import type { ListQuery } from '@/ui/list/useNextPage';
import { FoundScreen } from '../FoundScreen';
import { useFoundScreen } from '../useFoundScreen';
import { useImportTarget, useImportToGarage } from '../useImportToGarage';
import { type FoundPost, findLeftOut, getFoundPostKey, getFoundPostUrl } from './foundPosts';
import { SearchResultCard } from './SearchResultCard';

type Props = {
  /**
   * Not always the query that `posts` come from: without a feed `SearchFeedScreen` passes the
   * query of the parsers' list.
   */
  query: ListQuery;
  posts: readonly FoundPost[];
  /** Identifies the feed: another one starts at the top of the list. */
  feedKey: string;
  empty: EmptyText;
  /** Through which a post is imported. */
  parser: Parser | undefined;
  /** Empty space at the top of the list, under what covers it. */
  header?: ReactElement;
  coveredTop?: number;
  scrollView?: AnimatedRef;
  /** Shown above the list. */
  children: ReactNode;
};

/** Posts found at VK, and what opens from one of them. */
export function FoundPostList({ query, posts, feedKey, empty, parser, children, ...list }: Props) {
  const { actions, screen } = useFoundScreen();
  const toGarage = useImportToGarage(parser);
  const groupId = useImportTarget(parser);

  function importPost(post: FoundPost) {
    if (!parser) return toast.info('Добавьте хотя бы один VK-поиск парсер');
    const { text, photos, owner_name } = post;
    // The garage takes each attachment as an object with a type, while a draft gets the same
    // addresses as plain strings.
    const attachments = photos.map((url) => ({ type: 'photo', url }));
    const source = { source_url: getFoundPostUrl(post), source_group_name: owner_name };
    // One video is enough to need the note: two photos and a video leave `[{ type: 'video' }]`
    // out, two photos alone leave nothing.
    const isWhole = findLeftOut(post).length === 0;
    void toGarage(
      { text, attachments, ...source },
      isWhole ? '' : 'Перенесены только текст и фото',
    );
  }

  return (
    <FoundScreen {...screen}>
      {children}
      <QueryList
        {...list}
        key={feedKey}
        query={query}
        items={posts}
        keyExtractor={getFoundPostKey}
        hasOwnHeader={list.header !== undefined}
        renderItem={({ item: post }) => (
          <SearchResultCard
            post={post}
            groupId={groupId}
            onToGarage={importPost}
            onToCreativity={({ text, photos, owner_name }) =>
              actions.openDraft(
                {
                  text,
                  attachments: photos,
                  sourceUrl: getFoundPostUrl(post),
                  authorName: owner_name,
                },
                findLeftOut(post),
              )
            }
            onOpenComments={({ owner_id, post_id }) => actions.openComments(owner_id, post_id)}
            onOpenOwner={({ owner_id, owner_name, owner_avatar_url }) =>
              actions.openOwner(owner_id, owner_name, owner_avatar_url ?? undefined)
            }
            onOpenImage={actions.openImage}
            onOpenRef={actions.openRef}
          />
        )}
        empty={empty}
      />
    </FoundScreen>
  );
}
