import { type ReactElement, type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { AnimatedRef } from 'react-native-reanimated';
import { PostCommentsScreen } from '@/comments/thread/PostCommentsScreen';
import { DraftLayer } from '@/composer/DraftLayer';
import { useSteadyHandlers } from '@/core/useSteadyHandlers';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import { useOpenVkEntity } from '@/text/useOpenVkEntity';
import { ImageViewer } from '@/ui/ImageViewer';
import { UnderLayer } from '@/ui/layout/UnderLayer';
import { type ListQuery, QueryList } from '@/ui/list/QueryList';
import { useAppTheme } from '@/ui/ThemeProvider';
import { useImageViewer } from '@/ui/useImageViewer';
import { FoundPostCard, type FoundPostPresses } from './FoundPostCard';
import { addressOf, type FoundPost, rowsOf } from './foundPosts';
import { useToGarage } from './useToGarage';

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
  const { colors } = useAppTheme();
  const { openOwner, openRef } = useOpenVkEntity();
  const viewer = useImageViewer();
  const toGarage = useToGarage();
  const [draft, setDraft] = useState<CreativityDraft | null>(null);
  const [commented, setCommented] = useState<FoundPost | null>(null);

  const presses = useSteadyHandlers<FoundPostPresses>({
    onToGarage(post) {
      const parser = chooseParser();
      if (parser) void toGarage(post, parser);
    },
    onToCreativity: (post) =>
      setDraft({
        text: post.text,
        attachments: post.photos,
        sourceUrl: addressOf(post),
        authorName: post.owner_name,
      }),
    onOpenComments: setCommented,
    onOpenAuthor: ({ owner_id, owner_name, owner_avatar_url }) =>
      openOwner(owner_id, owner_name, owner_avatar_url ?? undefined),
    onOpenImage: viewer.open,
    onOpenRef: openRef,
  });

  return (
    <View style={[styles.fill, { backgroundColor: colors.bg }]}>
      <UnderLayer isCovered={draft !== null || commented !== null} style={styles.fill}>
        {children}
        <QueryList
          {...list}
          key={feedKey}
          query={query}
          items={rowsOf(posts)}
          keyExtractor={({ key }) => key}
          hasOwnHeader={list.header !== undefined}
          renderItem={({ item: { post } }) => <FoundPostCard post={post} presses={presses} />}
          empty={empty}
        />
      </UnderLayer>
      {commented && (
        <View style={StyleSheet.absoluteFill}>
          <PostCommentsScreen
            ownerId={commented.owner_id}
            postId={commented.post_id}
            onBack={() => setCommented(null)}
          />
        </View>
      )}
      <DraftLayer draft={draft} onClose={() => setDraft(null)} />
      <ImageViewer
        images={viewer.images}
        imageIndex={viewer.index}
        visible={viewer.visible}
        onRequestClose={viewer.close}
      />
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
