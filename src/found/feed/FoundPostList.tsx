import type { ReactElement, ReactNode } from 'react';
import type { AnimatedRef } from 'react-native-reanimated';
import { type ListQuery, QueryList } from '@/ui/list/QueryList';
import { FoundScreen } from '../FoundScreen';
import { useFoundScreen } from '../useFoundScreen';
import { FoundPostCard } from './FoundPostCard';
import { type FoundPost, rowsOf } from './foundPosts';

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
  return (
    <FoundScreen {...screen}>
      {children}
      <QueryList
        {...list}
        key={feedKey}
        query={query}
        items={rowsOf(posts)}
        keyExtractor={({ key }) => key}
        hasOwnHeader={list.header !== undefined}
        renderItem={({ item: { post } }) => (
          <FoundPostCard post={post} ways={ways} chooseParser={chooseParser} />
        )}
        empty={empty}
      />
    </FoundScreen>
  );
}
