import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { resolveUrl } from '@/core/service/mediaAddress';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { ModalWindow } from '@/platform/ModalWindow';
import type { PostAttachment } from '@/records/postFields';
import { openContentUrl } from '@/text/openContentUrl';
import { useOpenVkEntity } from '@/text/useOpenVkEntity';
import { ImageViewer } from '@/ui/ImageViewer';
import { BackButton } from '@/ui/kit/BackButton';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontFamily, FontSize, IconSize, Layout, Radius, Spacing } from '@/ui/tokens';
import { useImageViewer } from '@/ui/useImageViewer';
import { formatVkDate } from './formatVkDate';
import { PhotoTiles } from './PhotoTiles';
import { PreviewText } from './PreviewText';

type Post = {
  /** With the source line, when the post will carry one. */
  text: string;
  attachments: readonly PostAttachment[];
  groupName?: string | null;
  scheduledAt?: string | null;
  vkPostId?: string | null;
  sourceUrl?: string | null;
};

type Props = Post & { visible: boolean; onClose: () => void };

/** The post as the community's wall will show it. */
export function PostPreviewModal({ visible, ...post }: Props) {
  return visible ? <Preview {...post} /> : null;
}

function Preview({
  text,
  attachments,
  groupName,
  scheduledAt,
  onClose,
  ...origin
}: Omit<Props, 'visible'>) {
  const { colors } = useAppTheme();
  const insets = useSafeAreaInsets();
  const { openRef } = useOpenVkEntity();
  const viewer = useImageViewer();
  const photos = photoAddresses(attachments);

  return (
    <ModalWindow animationType="slide" onRequestClose={onClose}>
      <View style={[styles.screen, { backgroundColor: colors.bg, paddingTop: insets.top }]}>
        <TopBar {...origin} onClose={onClose} />
        <ScrollView
          contentContainerStyle={[styles.content, { paddingBottom: insets.bottom + Spacing.xl }]}
        >
          <View style={[styles.card, { backgroundColor: colors.g1, borderColor: colors.border }]}>
            <Author name={groupName} date={formatVkDate(scheduledAt)} />
            {text.trim() ? (
              <PreviewText
                text={text}
                onOpenVkRef={(ref, caption) => {
                  // The page opens below this window.
                  onClose();
                  void openRef(ref, caption);
                }}
              />
            ) : null}
            {photos.length > 0 && (
              <PhotoTiles addresses={photos} onOpen={(index) => viewer.open(photos, index)} />
            )}
          </View>
        </ScrollView>
      </View>
      <ImageViewer
        images={viewer.images}
        imageIndex={viewer.index}
        visible={viewer.visible}
        onRequestClose={viewer.close}
      />
    </ModalWindow>
  );
}

function photoAddresses(attachments: readonly PostAttachment[]): string[] {
  return attachments
    .filter(({ type }) => type === 'photo')
    .map((photo) => resolveUrl(photo.preview_url || photo.url))
    .filter((address) => address !== undefined);
}

function TopBar({
  vkPostId,
  sourceUrl,
  onClose,
}: Pick<Props, 'vkPostId' | 'sourceUrl' | 'onClose'>) {
  const { colors } = useAppTheme();
  const { openOverlay } = useNavigationActions();

  function openOrigin() {
    if (vkPostId) {
      onClose();
      openOverlay('wall_post', { vk_post_id: vkPostId });
    } else if (sourceUrl) {
      void openContentUrl(sourceUrl);
    }
  }

  const link = [styles.barText, { color: colors.accent }];
  return (
    <View style={[styles.bar, { borderBottomColor: colors.sep }]}>
      <View style={styles.barSide}>
        <BackButton onPress={onClose} />
      </View>
      <Text accessibilityRole="header" style={[styles.title, { color: colors.text }]}>
        Предпросмотр
      </Text>
      <View style={[styles.barSide, styles.barEnd]}>
        {vkPostId || sourceUrl ? (
          <Pressable
            onPress={openOrigin}
            accessibilityRole="button"
            hitSlop={8}
            style={styles.barLink}
          >
            <Text style={link}>в VK</Text>
            <ChevronRight size={IconSize.md} color={colors.accent} />
          </Pressable>
        ) : null}
      </View>
    </View>
  );
}

function Author({ name, date }: { name?: string | null; date: string }) {
  const { colors } = useAppTheme();
  const [initial = 'Г'] = name ?? '';
  return (
    <View style={styles.author}>
      <View style={[styles.badge, { backgroundColor: colors.accent }]}>
        <Text style={[styles.initial, { color: colors.onAccent }]}>{initial.toUpperCase()}</Text>
      </View>
      <View style={styles.authorTexts}>
        <Text numberOfLines={1} style={[styles.name, { color: colors.text }]}>
          {name || 'Группа'}
        </Text>
        <Text style={[styles.date, { color: colors.sub }]}>{date}</Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 52,
    paddingHorizontal: Spacing.lg,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  barSide: { flex: 1, flexDirection: 'row', alignItems: 'center' },
  barEnd: { justifyContent: 'flex-end' },
  barLink: { flexDirection: 'row', alignItems: 'center' },
  barText: { fontSize: FontSize.lg },
  title: { fontSize: FontSize.xl, fontFamily: FontFamily.semibold },
  content: { padding: Layout.horizontalPadding },
  card: {
    gap: Spacing.md,
    padding: Spacing.lg,
    borderRadius: Radius.card,
    borderWidth: StyleSheet.hairlineWidth,
  },
  author: { flexDirection: 'row', alignItems: 'center', gap: Spacing.md },
  badge: {
    width: 40,
    height: 40,
    borderRadius: Radius.md,
    alignItems: 'center',
    justifyContent: 'center',
  },
  initial: { fontSize: FontSize.xxl, fontWeight: '600' },
  authorTexts: { flex: 1 },
  name: { fontSize: FontSize.lg, fontWeight: '600' },
  date: { fontSize: FontSize.sm, marginTop: 2 },
});
