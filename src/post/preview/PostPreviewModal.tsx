import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { resolveUrl } from '@/core/api/mediaAddress';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { ModalWindow } from '@/platform/dialogs/ModalWindow';
import type { PostAttachment } from '@/records/posts/postFields';
import { openContentUrl } from '@/text/links/openContentUrl';
import { useOpenVkEntity } from '@/text/links/useOpenVkEntity';
import { formatDate } from '@/ui/format/formatDate';
import { ImageViewer } from '@/ui/ImageViewer';
import { AppAvatar } from '@/ui/kit/AppAvatar';
import { AppCard } from '@/ui/kit/AppCard';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { BackButton } from '@/ui/kit/BackButton';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Layout, Spacing } from '@/ui/tokens';
import { useImageViewer } from '@/ui/useImageViewer';
import { fillVariables } from '@/variables/fillVariables';
import { useVariablesList } from '@/variables/variables';
import { CardText } from '../card/CardText';
import { PhotoTiles } from './PhotoTiles';

type Post = {
  /** Includes the source line, if the post has one. */
  text: string;
  attachments: readonly PostAttachment[];
  groupName?: string | null;
  scheduledAt?: string | null;
  vkPostId?: string | null;
  sourceUrl?: string | null;
};

type Props = Post & { visible: boolean; onClose: () => void };

/** A preview of the post as the community's wall will show it. */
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
  const { data: variables = [] } = useVariablesList();
  const filled = fillVariables(text, variables);

  return (
    <ModalWindow animationType="slide" onRequestClose={onClose}>
      <View style={[styles.screen, { backgroundColor: colors.bg, paddingTop: insets.top }]}>
        <TopBar {...origin} onClose={onClose} />
        <ScrollView
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={[styles.content, { paddingBottom: insets.bottom + Spacing.xl }]}
        >
          <AppCard outline="border">
            <Author name={groupName} date={formatDate(scheduledAt, 'moment') || 'сейчас'} />
            {filled.trim() ? (
              <CardText
                owner="preview"
                text={filled}
                onOpenRef={(ref, caption) => {
                  // The page would open under this modal.
                  onClose();
                  void openRef(ref, caption);
                }}
              />
            ) : null}
            {photos.length > 0 && (
              <PhotoTiles addresses={photos} onOpen={(index) => viewer.open(photos, index)} />
            )}
          </AppCard>
        </ScrollView>
      </View>
      <ImageViewer {...viewer.shown} />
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

  return (
    <View style={[styles.bar, { borderBottomColor: colors.sep }]}>
      <View style={styles.barSide}>
        <BackButton onPress={onClose} />
      </View>
      <AppText variant="heading" accessibilityRole="header">
        Предпросмотр
      </AppText>
      <View style={[styles.barSide, styles.barEnd]}>
        {vkPostId || sourceUrl ? (
          <AppPress onPress={openOrigin} hitSlop={8} style={styles.barLink}>
            <AppText variant="row" weight="medium" tone="accent">
              в VK
            </AppText>
            <AppIcon icon={ChevronRight} size="md" tone="accent" />
          </AppPress>
        ) : null}
      </View>
    </View>
  );
}

function Author({ name, date }: { name?: string | null; date: string }) {
  return (
    <View style={styles.author}>
      <AppAvatar name={name || 'Группа'} size={40} />
      <View style={styles.authorTexts}>
        <AppText variant="row" weight="semibold" numberOfLines={1}>
          {name || 'Группа'}
        </AppText>
        <AppText variant="note" tone="sub" style={styles.date}>
          {date}
        </AppText>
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
  content: { padding: Layout.horizontalPadding },
  author: { flexDirection: 'row', alignItems: 'center', gap: Spacing.md },
  authorTexts: { flex: 1 },
  date: { marginTop: 2 },
});
