import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { PostCommentsScreen } from '@/comments/thread/PostCommentsScreen';
import { ComposerOverlay } from '@/composer/ComposerOverlay';
import { useImportedPosts } from '@/garage/data/useImportedPosts';
import { ImageViewer } from '@/ui/ImageViewer';
import { OpenedPage } from '@/ui/layout/OpenedPage';
import { UnderLayer } from '@/ui/layout/UnderLayer';
import { useAppTheme } from '@/ui/ThemeProvider';
import type { useFoundScreen } from './useFoundScreen';

type Props = ReturnType<typeof useFoundScreen>['screen'] & { children: ReactNode };

/** A screen with posts found at VK. What is opened from a post lies over it: comments, a draft or pictures. */
export function FoundScreen({
  pictures,
  draft,
  commented,
  onCloseDraft,
  onCloseComments,
  children,
}: Props) {
  const { colors } = useAppTheme();
  // Here and not around the list of found posts, which each loaded page of the garage would render again.
  useImportedPosts();
  return (
    <View style={[styles.fill, { backgroundColor: colors.bg }]}>
      <UnderLayer isCovered={draft !== null || commented !== null} style={styles.fill}>
        {children}
      </UnderLayer>
      {commented && (
        <OpenedPage>
          <PostCommentsScreen {...commented} onBack={onCloseComments} />
        </OpenedPage>
      )}
      <ComposerOverlay draft={draft} onClose={onCloseDraft} />
      <ImageViewer {...pictures} />
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
