import type { LucideIcon } from 'lucide-react-native';
import ChartColumn from 'lucide-react-native/icons/chart-column';
import FileText from 'lucide-react-native/icons/file-text';
import Paperclip from 'lucide-react-native/icons/paperclip';
import Play from 'lucide-react-native/icons/play';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { VK_DOMAIN } from '@/core/vkHosts';
import type { VkAttachment, VkMedia } from '@/records/vk/vk';
import { openContentUrl } from '@/text/links/openContentUrl';
import { showLinkMenu } from '@/text/links/showLinkMenu';
import { formatDuration } from '@/ui/format/formatNumber';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { PictureLabel } from '@/ui/kit/PictureLabel';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import type { Authors } from '@/vk/authors';
import { getFullPhotoUrl, getVideoUrl } from '@/vk/pictures';
import { AttachedPicture } from './AttachedPicture';
import { photoAddress, stickerAddress, storyAddress, videoPreview } from './attachmentPictures';
import { getLinkCaption, readMedia } from './extractMessageContent';
import type { MessagePresses } from './MessagePresses';
import { WallAttachment } from './WallAttachment';

type Props = { attachment: VkAttachment; authors: Authors; presses: MessagePresses };

/** An attachment of a message; one of an unknown kind is shown by its name only. */
export function MessageAttachment({ attachment, authors, presses }: Props) {
  const { type, photo, video, sticker } = attachment;
  const media = readMedia(attachment);
  switch (type) {
    case 'photo':
      return (
        <AttachedPicture
          address={photo && photoAddress(photo)}
          full={photo && getFullPhotoUrl(photo)}
          onPress={presses.onOpenImage}
        />
      );
    case 'sticker':
      return (
        <AttachedPicture
          address={sticker && stickerAddress(sticker)}
          label="Стикер"
          look="sticker"
        />
      );
    case 'graffiti':
      return (
        <AttachedPicture
          address={media.url}
          label="Граффити"
          look="sticker"
          onPress={presses.onOpenImage}
        />
      );
    case 'gift':
      return (
        <AttachedPicture
          address={media.thumb_256 || media.thumb_96}
          label="Подарок"
          look="sticker"
        />
      );
    case 'wall':
    case 'wall_reply':
      return <WallAttachment wall={attachment[type]} authors={authors} presses={presses} />;
    case 'story':
      return (
        <Outside label="История" address={storyPage(media)}>
          <Preview look="story" address={media.photo && storyAddress(media.photo)}>
            <PictureLabel text="История" side="left" />
          </Preview>
        </Outside>
      );
    case 'video':
      return (
        <Outside
          label={media.title ? `Видео: ${media.title}` : 'Видео'}
          address={video && getVideoUrl(video)}
        >
          <Preview look="photo" address={video && videoPreview(video)}>
            <View style={styles.shade}>
              <Play size={28} color="#FFFFFF" fill="#FFFFFF" />
            </View>
          </Preview>
          {media.title !== '' && (
            <AppText variant="note" numberOfLines={2} style={styles.caption}>
              {media.title}
            </AppText>
          )}
        </Outside>
      );
    case 'audio_message': {
      const address = media.link_mp3 || media.link_ogg;
      return (
        <View style={styles.line}>
          {address !== '' && (
            <IconButton
              icon={Play}
              label="Воспроизвести голосовое сообщение"
              tone="accent"
              onPress={() => void openContentUrl(address)}
            />
          )}
          <AppText style={styles.lineText}>{`Голосовое ${formatDuration(media.duration)}`}</AppText>
        </View>
      );
    }
    case 'link': {
      const caption = getLinkCaption(media);
      return (
        <Outside
          label={[media.title || media.url || 'Ссылка', caption].filter(Boolean).join(', ')}
          address={media.url}
          onLongPress={() => showLinkMenu(media.url)}
        >
          <Block picture={media.photo && photoAddress(media.photo)}>
            <AppText tone="accent" numberOfLines={2}>
              {media.title || media.url || 'Ссылка'}
            </AppText>
            {caption !== '' && (
              <AppText variant="note" tone="sub" numberOfLines={1}>
                {caption}
              </AppText>
            )}
          </Block>
        </Outside>
      );
    }
    case 'market':
      return (
        <Outside
          label={[media.title || 'Товар', media.price?.text].filter(Boolean).join(', ')}
          address={productPage(media)}
        >
          <Block picture={media.thumb_photo}>
            <AppText numberOfLines={2}>{media.title || 'Товар'}</AppText>
            {media.price?.text && <AppText tone="accent">{media.price.text}</AppText>}
          </Block>
        </Outside>
      );
    case 'doc':
      return (
        <Outside label={media.title || 'Документ'} address={media.url}>
          <Line icon={FileText} text={media.title || 'Документ'} lines={1} />
        </Outside>
      );
    case 'poll':
      return <Line icon={ChartColumn} text={`Опрос: ${media.question}`} lines={2} />;
    default:
      return <Line icon={Paperclip} text={`Вложение: ${type}`} lines={1} />;
  }
}

const storyPage = ({ owner_id, id }: VkMedia) =>
  owner_id && id ? `https://${VK_DOMAIN}/story${owner_id}_${id}` : undefined;

const productPage = ({ owner_id, id }: VkMedia) =>
  owner_id && id ? `https://${VK_DOMAIN}/market${owner_id}?w=product${owner_id}_${id}` : undefined;

type OutsideProps = {
  label: string;
  address: string | null | undefined;
  onLongPress?: () => void;
  children: ReactNode;
};

/** Opens an address outside the app; can't be pressed without one. */
function Outside({ label, address, onLongPress, children }: OutsideProps) {
  if (!address) return <View>{children}</View>;
  return (
    <AppPress
      accessibilityRole="link"
      accessibilityLabel={label}
      onPress={() => void openContentUrl(address)}
      onLongPress={onLongPress}
    >
      {children}
    </AppPress>
  );
}

type PreviewProps = { look: 'photo' | 'story'; address: string | undefined; children: ReactNode };

function Preview({ look, address, children }: PreviewProps) {
  const { colors } = useAppTheme();
  return (
    <View style={[styles[look], { backgroundColor: colors.g2 }]}>
      <AttachedPicture look={look} address={address} />
      {children}
    </View>
  );
}

function Block({ picture, children }: { picture: string | undefined; children: ReactNode }) {
  const { colors } = useAppTheme();
  return (
    <View style={[styles.block, { backgroundColor: colors.g2 }]}>
      <AttachedPicture address={picture} look="banner" />
      <View style={styles.blockTexts}>{children}</View>
    </View>
  );
}

function Line({ icon, text, lines }: { icon: LucideIcon; text: string; lines: number }) {
  return (
    <View style={styles.line}>
      <AppIcon icon={icon} />
      <AppText numberOfLines={lines} style={styles.lineText}>
        {text}
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  photo: { width: 220, maxWidth: '100%', height: 160, borderRadius: Radius.md, overflow: 'hidden' },
  story: { width: 140, height: 200, borderRadius: Radius.md, overflow: 'hidden' },
  shade: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0,0,0,0.3)',
  },
  caption: { width: 220, maxWidth: '100%', marginTop: Spacing.xs },
  line: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm, minHeight: 32 },
  lineText: { flexShrink: 1 },
  block: { width: 220, maxWidth: '100%', borderRadius: Radius.md, overflow: 'hidden' },
  blockTexts: { gap: 2, padding: Spacing.sm },
});
