import { Image } from 'expo-image';
import FileText from 'lucide-react-native/icons/file-text';
import LinkIcon from 'lucide-react-native/icons/link';
import Play from 'lucide-react-native/icons/play';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { VkAttachment } from '@/records/vk/vk';
import { openContentUrl } from '@/text/links/openContentUrl';
import { formatDuration } from '@/ui/format/formatNumber';
import { ImageViewer } from '@/ui/ImageViewer';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppRow } from '@/ui/kit/AppRow';
import { PictureLabel } from '@/ui/kit/PictureLabel';
import { SecondaryTabBar } from '@/ui/kit/SecondaryTabBar';
import { ScreenHeader } from '@/ui/layout/ScreenHeader';
import { QueryList } from '@/ui/list/QueryList';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius } from '@/ui/tokens';
import { useImageViewer } from '@/ui/useImageViewer';
import { getFullPhotoUrl, getVideoUrl } from '@/vk/pictures';
import { photoAddress, videoPreview } from '../bubble/attachmentPictures';
import { getLinkCaption, readMedia } from '../bubble/extractMessageContent';
import type { Inbox } from '../data/inbox';
import { type MediaType, useHistoryAttachments } from '../data/searchMessages';

const TABS: { key: MediaType; label: string }[] = [
  { key: 'photo', label: 'Фото' },
  { key: 'video', label: 'Видео' },
  { key: 'doc', label: 'Файлы' },
  { key: 'link', label: 'Ссылки' },
];

type Props = { inbox: Inbox; peerId: number; onBack: () => void };

/** Everything that was sent in one conversation, by kind. */
export function ChatAttachmentsScreen({ inbox, peerId, onBack }: Props) {
  const [type, setType] = useState<MediaType>('photo');
  const query = useHistoryAttachments(inbox, peerId, type);
  const viewer = useImageViewer();
  const items = query.data ?? [];
  const isPhotos = type === 'photo';
  const photos = isPhotos ? items.map(({ photo }) => (photo && photoAddress(photo)) ?? '') : [];
  const addresses = items.flatMap(({ photo }) => (photo && getFullPhotoUrl(photo)) || []);
  const rows: (string[] | VkAttachment)[] = isPhotos ? toRows(photos) : items;
  const open = (place: number) =>
    viewer.open(addresses, photos.slice(0, place).filter(Boolean).length);

  return (
    <View style={styles.fill}>
      <ScreenHeader title="Вложения" onBack={onBack} />
      <SecondaryTabBar tabs={TABS} activeKey={type} onChange={setType} />
      <QueryList
        query={query}
        items={rows}
        order={type}
        keyExtractor={(_item, index) => `${type} ${index}`}
        getItemType={() => type}
        renderItem={({ item, index }) =>
          Array.isArray(item) ? (
            <PhotoRow photos={item} first={index * IN_A_ROW} onOpen={open} />
          ) : (
            <AttachmentRow attachment={item} />
          )
        }
        empty={{ title: 'Нет вложений' }}
      />
      <ImageViewer {...viewer.shown} />
    </View>
  );
}

const COLUMNS = [0, 1, 2];
const IN_A_ROW = COLUMNS.length;

const toRows = (photos: string[]): string[][] =>
  Array.from({ length: Math.ceil(photos.length / IN_A_ROW) }, (_, row) =>
    photos.slice(row * IN_A_ROW, (row + 1) * IN_A_ROW),
  );

type PhotoRowProps = { photos: string[]; first: number; onOpen: (place: number) => void };

function PhotoRow({ photos, first, onOpen }: PhotoRowProps) {
  return (
    <View style={styles.photos}>
      {COLUMNS.map((column) => {
        const address = photos[column];
        if (!address) return <View key={column} style={styles.cell} />;
        return (
          <AppPress
            key={column}
            accessibilityLabel={`Фото ${first + column + 1}`}
            onPress={() => onOpen(first + column)}
            style={styles.cell}
          >
            <Image
              source={address}
              recyclingKey={address}
              cachePolicy="memory-disk"
              contentFit="cover"
              style={StyleSheet.absoluteFill}
            />
          </AppPress>
        );
      })}
    </View>
  );
}

function AttachmentRow({ attachment }: { attachment: VkAttachment }) {
  const media = readMedia(attachment);
  const { title, url, size, duration } = media;
  const { type, video } = attachment;
  const address = type === 'video' ? video && getVideoUrl(video) : url;
  const onPress = address ? () => void openContentUrl(address) : undefined;
  switch (type) {
    case 'video':
      return (
        <AppRow
          title={title || 'Видео'}
          titleLines={2}
          left={<VideoPreview address={video && videoPreview(video)} duration={duration} />}
          onPress={onPress}
        />
      );
    case 'doc':
      return (
        <AppRow
          title={title || 'Документ'}
          subtitle={size > 0 ? formatFileSize(size) : undefined}
          left={<AppIcon icon={FileText} />}
          onPress={onPress}
        />
      );
    default:
      return (
        <AppRow
          title={title || url}
          subtitle={getLinkCaption(media)}
          subtitleLines={1}
          left={<AppIcon icon={LinkIcon} tone="accent" />}
          onPress={onPress}
        />
      );
  }
}

const KB = 1024;
const MB = KB * KB;

/** 1536 bytes are "2 КБ". */
function formatFileSize(bytes: number): string {
  if (bytes < KB) return `${bytes} Б`;
  return bytes < MB ? `${Math.round(bytes / KB)} КБ` : `${(bytes / MB).toFixed(1)} МБ`;
}

function VideoPreview({ address, duration }: { address: string | undefined; duration: number }) {
  const { colors } = useAppTheme();
  return (
    <View style={[styles.video, { backgroundColor: colors.g2 }]}>
      {address && (
        <Image
          source={address}
          recyclingKey={address}
          cachePolicy="memory-disk"
          contentFit="cover"
          style={StyleSheet.absoluteFill}
        />
      )}
      <View style={styles.play}>
        <Play size={20} color="#FFFFFF" fill="#FFFFFF" />
      </View>
      {duration > 0 && <PictureLabel text={formatDuration(duration)} />}
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  photos: { flexDirection: 'row', gap: 2, marginBottom: 2 },
  cell: { flex: 1, minWidth: 0, aspectRatio: 1 },
  video: { width: 112, height: 64, borderRadius: Radius.sm, overflow: 'hidden' },
  play: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0,0,0,0.3)',
  },
});
