import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { VkSharedPostSchema } from '@/records/vk/vk';
import { openContentUrl } from '@/text/links/openContentUrl';
import { contentTextLength } from '@/text/parseContentText';
import { renderVkText } from '@/text/renderVkText';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { type Authors, getAuthorUrl } from '@/vk/authors';
import { extractPhotos, getFullPhotoUrl } from '@/vk/pictures';
import { AttachedPicture } from './AttachedPicture';
import { photoAddress } from './attachmentPictures';
import type { MessagePresses } from './MessagePresses';

const FIRST_LOOK = 200;

type Props = { wall: unknown; authors: Authors; presses: MessagePresses };

/** A shared post or comment, folded until the user opens it. */
export function WallAttachment({ wall, authors, presses }: Props) {
  const { ink, colors } = useAppTheme();
  const [isWhole, setIsWhole] = useState(false);
  const { data: post } = VkSharedPostSchema.safeParse(wall);
  if (!post) return null;

  const author = post.from_id || post.owner_id;
  const name = author < 0 ? authors.groups[-author]?.name : undefined;
  const isCut = !isWhole && contentTextLength(post.text) > FIRST_LOOK;
  return (
    <View style={[styles.block, { borderLeftColor: colors.accent }]}>
      {name && <AppLink title={name} onPress={() => void openContentUrl(getAuthorUrl(author))} />}
      {post.text !== '' && (
        <AppText selectable style={styles.text}>
          {renderVkText(
            post.text,
            ink.text,
            ink.accent,
            { onOpenVkRef: presses.onOpenRef },
            '',
            isCut ? FIRST_LOOK : undefined,
          )}
          {isCut && '...'}
        </AppText>
      )}
      {isCut && <AppLink title="Читать дальше" onPress={() => setIsWhole(true)} />}
      {extractPhotos(post.attachments).map((photo) => (
        <AttachedPicture
          key={photo.id}
          address={photoAddress(photo)}
          full={getFullPhotoUrl(photo)}
          onPress={presses.onOpenImage}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  block: { gap: Spacing.xs, paddingLeft: Spacing.sm, borderLeftWidth: 2 },
  text: { lineHeight: 20 },
});
