/*
 * Shows a post in a full window before it goes out: author line, text with the variables filled
 * in, and photos. Data flows one way, from the props through fillVariables and photoAddresses into
 * the card, and nothing is written back. The header can lead to the post in VK or to its source.
 * Whatever opens a page inside the app closes the preview first, while the image viewer opens
 * within the window.
 */
import { Image } from 'expo-image';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { PixelRatio, ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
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
import { ScreenHeader } from '@/ui/layout/ScreenHeader';
import { ScreenInsetsScope } from '@/ui/layout/ScreenInsetsScope';
import { SideMargins } from '@/ui/layout/SideMargins';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Layout, Overlay, Radius, Spacing } from '@/ui/tokens';
import { useImageViewer } from '@/ui/useImageViewer';
import { fillVariables } from '@/variables/fillVariables';
import { useVariablesList } from '@/variables/variables';
import { fitPhotoUrl } from '@/vk/pictures';
import { CardText } from '../card/CardText';

type Post = {
  /** Includes the source line, if the post has one. */
  text: string;
  /**
   * Only the photos among these are shown; other types are left out of the preview.
   */
  attachments: readonly PostAttachment[];
  groupName?: string | null;
  /**
   * Without a date that can be formatted, the author line says 'сейчас'.
   */
  scheduledAt?: string | null;
  /**
   * Takes precedence over `sourceUrl`: with both, the link in the header opens the published post.
   */
  vkPostId?: string | null;
  sourceUrl?: string | null;
  /** False where the service doesn't fill in the user's variables. */
  hasVariables?: boolean;
};

type Props = Post & { visible: boolean; onClose: () => void };

/** A preview of the post as the community's wall will show it. */
export function PostPreviewModal({ visible, ...post }: Props) {
  // The preview is unmounted while hidden, so its hooks don't run then, and each opening starts
  // with fresh state, such as a closed image viewer.
  return visible ? <Preview {...post} /> : null;
}

/**
 * `origin` gathers what is left of the props, `vkPostId` and `sourceUrl`, and goes to OriginLink
 * as it is. A new prop that isn't taken out by name here would end up there too.
 */
function Preview({
  text,
  attachments,
  groupName,
  scheduledAt,
  hasVariables = true,
  onClose,
  ...origin
}: Omit<Props, 'visible'>) {
  const { colors } = useAppTheme();
  const insets = useSafeAreaInsets();
  const { openRef } = useOpenVkEntity();
  const viewer = useImageViewer();
  // The tiles and the viewer get this same list, so the index of a pressed tile points to the same
  // photo in both.
  const photos = photoAddresses(attachments);
  // Until the variables are loaded the list is empty, and the text is filled again when they
  // arrive.
  const { data: variables = [] } = useVariablesList();
  const filled = hasVariables ? fillVariables(text, variables) : text;

  // The bottom inset is added to the padding of the scrolled content, so the end of the card can
  // be scrolled clear of the system bar. The viewer sits inside the window because it has to
  // appear over the preview. A text that is blank after filling gets no element, so a post of
  // photos alone has no empty block.
  return (
    <ModalWindow animationType="slide" onRequestClose={onClose}>
      <View style={[styles.screen, { backgroundColor: colors.bg }]}>
        <SideMargins>
          {/* The window covers the whole display, whatever frame is around the screen that opens it. */}
          <ScreenInsetsScope consumed={false}>
            <ScreenHeader title="Предпросмотр" onBack={onClose}>
              <OriginLink {...origin} onClose={onClose} />
            </ScreenHeader>
          </ScreenInsetsScope>
          <ScrollView
            keyboardShouldPersistTaps="handled"
            contentContainerStyle={[styles.content, { paddingBottom: insets.bottom + Spacing.xl }]}
          >
            <AppCard outline="border">
              <Author
                name={groupName}
                date={formatDate(scheduledAt, 'd MON в HH:mm') || 'сейчас'}
              />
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
        </SideMargins>
      </View>
      <ImageViewer {...viewer.shown} />
    </ModalWindow>
  );
}

function photoAddresses(attachments: readonly PostAttachment[]): string[] {
  // `||` rather than `??` makes an empty `preview_url` fall back to `url` too. Addresses that
  // can't be resolved are dropped here, so the photo count and the "+N" on the last tile cover
  // only photos with an address.
  return attachments
    .filter(({ type }) => type === 'photo')
    .map((photo) => resolveUrl(photo.preview_url || photo.url))
    .filter((address) => address !== undefined);
}

/** Leads to the published post, or to the page that the text came from. */
function OriginLink({
  vkPostId,
  sourceUrl,
  onClose,
}: Pick<Props, 'vkPostId' | 'sourceUrl' | 'onClose'>) {
  const { openOverlay } = useNavigationActions();
  // A post that is neither published nor taken from a source has nowhere to lead, so the header
  // stays without a link.
  if (!vkPostId && !sourceUrl) return null;

  // The published post opens as an overlay of the app, so the preview has to close first, as with
  // links in the text. For a source address the preview stays open.
  function openOrigin() {
    if (vkPostId) {
      onClose();
      openOverlay('wall_post', { vk_post_id: vkPostId });
    } else if (sourceUrl) {
      void openContentUrl(sourceUrl);
    }
  }

  return (
    <AppPress onPress={openOrigin} hitSlop={8} style={styles.link}>
      <AppText variant="row" weight="medium" tone="accent">
        в VK
      </AppText>
      <AppIcon icon={ChevronRight} size="md" tone="accent" />
    </AppPress>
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

/**
 * Bounds the row and also marks the tile that carries the "+N", so both follow when it changes.
 */
const MAX_TILES = 4;

type PhotoTilesProps = { addresses: string[]; onOpen: (index: number) => void };

/** The first photos side by side; the last tile shows how many more there are. */
function PhotoTiles({ addresses, onOpen }: PhotoTilesProps) {
  const { colors } = useAppTheme();
  const tiles = addresses.slice(0, MAX_TILES);
  // Photos without a tile: 6 addresses leave 2, shown as +2 over the fourth photo. They can still
  // be reached, as the viewer gets the whole list.
  const more = addresses.length - tiles.length;
  const { width } = useWindowDimensions();
  // Fewer tiles are wider and so ask for larger pictures: 2 photos get half the window width each,
  // 4 a quarter, converted to physical pixels.
  const pixels = PixelRatio.getPixelSizeForLayoutSize(width / tiles.length);
  // React needs unique keys even when a photo is attached twice, so a repeated address gets its
  // index appended.
  return (
    <View style={styles.row}>
      {tiles.map((address, index) => (
        <AppPress
          key={`${address}:${tiles.indexOf(address) === index ? '' : index}`}
          onPress={() => onOpen(index)}
          accessibilityLabel={`Фото ${index + 1} из ${addresses.length}`}
          style={[styles.tile, { backgroundColor: colors.g3 }]}
        >
          <Image
            source={fitPhotoUrl(address, pixels)}
            contentFit="cover"
            transition={150}
            accessibilityLabel=""
            style={styles.photo}
          />
          {more > 0 && index === MAX_TILES - 1 && (
            <View style={styles.veil}>
              <AppText variant="title" style={styles.more}>{`+${more}`}</AppText>
            </View>
          )}
        </AppPress>
      ))}
    </View>
  );
}

/**
 * `flex: 1` shares the row equally between the tiles, and `aspectRatio: 1` derives their height
 * from that width. `overflow: 'hidden'` clips the photo and the veil to the rounded corners.
 */
const styles = StyleSheet.create({
  screen: { flex: 1 },
  link: { flexDirection: 'row', alignItems: 'center' },
  content: { padding: Layout.horizontalPadding },
  author: { flexDirection: 'row', alignItems: 'center', gap: Spacing.md },
  authorTexts: { flex: 1 },
  date: { marginTop: 2 },
  row: { flexDirection: 'row', gap: Spacing.xs },
  tile: { flex: 1, aspectRatio: 1, borderRadius: Radius.sm, overflow: 'hidden' },
  photo: { width: '100%', height: '100%' },
  veil: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: Overlay.backdrop,
  },
  more: { color: '#FFFFFF' },
});
