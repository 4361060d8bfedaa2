import { Image } from 'expo-image';
import RotateCw from 'lucide-react-native/icons/rotate-cw';
import X from 'lucide-react-native/icons/x';
import { useState } from 'react';
import { ActivityIndicator, PixelRatio, StyleSheet, View } from 'react-native';
import { resolveUrl } from '@/core/api/mediaAddress';
import { attachmentKinds } from '@/post/attachmentKinds';
import type { PostAttachment } from '@/records/posts/postFields';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontFamily, IconSize, IconStroke, Radius, Spacing } from '@/ui/tokens';
import { fitPhotoUrl } from '@/vk/pictures';
import { getUploadName, type MediaCard, type MediaUpload } from './mediaState';

const letters: Partial<Record<PostAttachment['type'], string>> = {
  photo: 'Ф',
  video: 'В',
  doc: 'Д',
  audio: 'А',
  link: 'С',
};
const names: Partial<Record<PostAttachment['type'], string>> = { photo: 'Фото', video: 'Видео' };

const WIDTH = 140;

type Props = {
  card: MediaCard;
  /** Starts at 1. */
  number: number;
  disabled: boolean;
  onOpen: (url: string) => void;
  onRemove: (card: MediaCard) => void;
  onRetry: (id: string) => void;
};

export function MediaCardView({ card, number, disabled, onOpen, onRemove, onRetry }: Props) {
  const { colors } = useAppTheme();
  const { attachment, upload } = card;
  const type = attachment?.type ?? (upload as MediaUpload).kind;
  const title = attachment ? attachment.title : type !== 'photo' && getUploadName(upload);
  const photoUrl = attachment?.type === 'photo' ? attachment.url : undefined;
  return (
    <View style={[styles.card, { backgroundColor: colors.g1, borderColor: colors.border }]}>
      <View style={[styles.picture, { backgroundColor: colors.g2 }]}>
        <AppPress
          disabled={!photoUrl}
          onPress={() => photoUrl && onOpen(photoUrl)}
          accessibilityRole={photoUrl ? 'button' : undefined}
          accessibilityLabel={photoUrl && `Открыть фото ${number}`}
          style={styles.inner}
        >
          <Picture card={card} type={type} />
        </AppPress>
        {upload && (
          <UploadStatus upload={upload} isStopped={disabled} onRetry={() => onRetry(card.id)} />
        )}
      </View>
      <View style={styles.footer}>
        <AppText variant="note" numberOfLines={1} style={styles.title}>
          {title || names[type] || attachmentKinds[type]?.name || type}
        </AppText>
        {!disabled && (
          <AppPress
            onPress={() => onRemove(card)}
            hitSlop={Spacing.sm}
            accessibilityLabel={`Удалить вложение ${number}`}
            style={styles.remove}
          >
            <AppIcon icon={X} tone="err" />
          </AppPress>
        )}
      </View>
      {attachment?.is_short_video && (
        <AppText tone="warn" numberOfLines={2} style={styles.warning}>
          {'\u26A0\uFE0F Клип — не переносится при репосте'}
        </AppText>
      )}
    </View>
  );
}

type PictureProps = { card: MediaCard; type: PostAttachment['type'] };

function Picture({ card: { attachment, upload }, type }: PictureProps) {
  // Keeps showing the picked file after its upload instead of downloading the photo.
  const [picked] = useState(upload?.kind === 'photo' ? upload.file.uri : undefined);
  const [broken, setBroken] = useState<string[]>([]);
  const photo = attachment?.type === 'photo' ? resolveUrl(attachment.url) : undefined;
  const pixels = PixelRatio.getPixelSizeForLayoutSize(WIDTH);
  const small = photo && fitPhotoUrl(photo, pixels);
  const uri = [picked, resolveUrl(attachment?.preview_url), small, photo].find(
    (each) => each && !broken.includes(each),
  );
  const letter = letters[type];
  const icon = letter ? undefined : attachmentKinds[type]?.icon;
  if (!uri && icon) return <AppIcon icon={icon} size={32} />;
  if (!uri) {
    return (
      <AppText tone="dim" style={styles.letter}>
        {letter ?? '?'}
      </AppText>
    );
  }
  return (
    <Image
      source={uri}
      contentFit="cover"
      transition={150}
      cachePolicy="memory-disk"
      onError={() => setBroken([...broken, uri])}
      draggable={false}
      style={StyleSheet.absoluteFill}
    />
  );
}

type StatusProps = { upload: MediaUpload; isStopped: boolean; onRetry: () => void };

function UploadStatus({ upload, isStopped, onRetry }: StatusProps) {
  if (upload.status === 'failed') {
    return (
      <AppPress
        onPress={onRetry}
        disabled={isStopped}
        accessibilityLabel={`Повторить загрузку: ${upload.error}`}
        style={[styles.veil, styles.failure]}
      >
        <AppText variant="tiny" numberOfLines={4} style={styles.reason}>
          {upload.error}
        </AppText>
        <View style={styles.retry}>
          <RotateCw size={14} strokeWidth={IconStroke} color="#FFFFFF" />
          <AppText variant="note" weight="semibold" style={styles.retryText}>
            Повторить
          </AppText>
        </View>
      </AppPress>
    );
  }
  const percent = Math.round((upload.progress ?? 0) * 100);
  const running = upload.progress === undefined ? 'Ждёт связи' : `${percent}%`;
  if (upload.kind === 'poll') {
    return (
      <View style={styles.veil}>
        <ActivityIndicator color="#FFFFFF" accessibilityLabel="Опрос создаётся" />
      </View>
    );
  }
  return (
    <View style={styles.veil}>
      <AppText variant="chip" style={styles.percent}>
        {upload.status === 'running' ? running : 'В очереди'}
      </AppText>
      <View
        accessibilityRole="progressbar"
        accessibilityLabel="Загрузка"
        aria-valuenow={percent}
        aria-valuemin={0}
        aria-valuemax={100}
        style={styles.track}
      >
        <View style={[styles.bar, { width: `${percent}%` }]} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    width: WIDTH,
    borderRadius: Radius.md,
    borderWidth: StyleSheet.hairlineWidth,
    overflow: 'hidden',
  },
  picture: { height: 105 },
  inner: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  letter: { fontSize: 32, fontFamily: FontFamily.semibold },
  // As high as with the button, so that the layout doesn't jump when that is hidden during a save.
  footer: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: IconSize.sm + 2 * Spacing.sm,
    paddingLeft: Spacing.sm,
  },
  title: { flex: 1 },
  remove: { padding: Spacing.sm },
  warning: { marginHorizontal: 6, marginBottom: 6, fontSize: 10 },
  veil: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    gap: Spacing.sm,
    padding: Spacing.sm,
    backgroundColor: 'rgba(0,0,0,0.5)',
  },
  failure: { gap: 6, backgroundColor: 'rgba(0,0,0,0.72)' },
  reason: { color: '#FFFFFF', lineHeight: 14, textAlign: 'center' },
  retry: { flexDirection: 'row', alignItems: 'center', gap: Spacing.xs },
  retryText: { color: '#FFFFFF' },
  percent: { color: '#FFFFFF', fontVariant: ['tabular-nums'] },
  track: {
    width: '80%',
    height: 4,
    borderRadius: 2,
    overflow: 'hidden',
    backgroundColor: 'rgba(255,255,255,0.35)',
  },
  bar: { height: 4, backgroundColor: '#FFFFFF' },
});
