import type { ReactElement, ReactNode } from 'react';
import type { AnimatedRef } from 'react-native-reanimated';
import { type ListQuery, QueryList } from '@/ui/list/QueryList';
import { FoundScreen } from '../FoundScreen';
import { useFoundScreen } from '../useFoundScreen';
import { useToGarage } from '../useToGarage';
import { FoundPostCard } from './FoundPostCard';
import { addressOf, type FoundPost, foundKey } from './foundPosts';

type Props = {
  query: ListQuery;
  posts: readonly FoundPost[];
  /** What the posts belong to: another feed begins at its top. */
  feedKey: string;
  empty: { title: string; subtitle?: string };
  /** The parser that takes a post to the garage; none when there is none, which is told. */
  chooseParser: () => string | undefined;
  /** Room at the list's beginning for what lies over it. */
  header?: ReactElement;
  coveredTop?: number;
  scrollView?: AnimatedRef;
  /** What stands above the list. */
  children: ReactNode;
};

/** Posts found at VK, and what opens from one of them. */
export function FoundPostList({
  query,
  posts,
  feedKey,
  empty,
  chooseParser,
  children,
  ...list
}: Props) {
  const { ways, screen } = useFoundScreen();
  const toGarage = useToGarage();

  function take(post: FoundPost) {
    const parser = chooseParser();
    if (!parser) return;
    const { text, photos, owner_name } = post;
    const attachments = photos.map((url) => ({ type: 'photo', url }));
    const source = { source_url: addressOf(post), source_group_name: owner_name };
    void toGarage({ text, attachments, ...source }, parser);
  }

  return (
    <FoundScreen {...screen}>
      {children}
      <QueryList
        {...list}
        key={feedKey}
        query={query}
        items={posts}
        keyExtractor={foundKey}
        hasOwnHeader={list.header !== undefined}
        renderItem={({ item: post }) => (
          <FoundPostCard
            post={post}
            onToGarage={take}
            onToCreativity={({ text, photos, owner_name }) =>
              ways.openDraft({
                text,
                attachments: photos,
                sourceUrl: addressOf(post),
                authorName: owner_name,
              })
            }
            onOpenComments={({ owner_id, post_id }) => ways.openComments(owner_id, post_id)}
            onOpenOwner={({ owner_id, owner_name, owner_avatar_url }) =>
              ways.openOwner(owner_id, owner_name, owner_avatar_url ?? undefined)
            }
            onOpenImage={ways.openImage}
            onOpenRef={ways.openRef}
          />
        )}
        empty={empty}
      />
    </FoundScreen>
  );
}
