/*
 * Draws one message of an order's chat: an optional author line, then the picture, then the text.
 * The caller decides whose side the message is on, because the customer's and the staff's screens
 * judge that differently. A press on the picture hands its address back to the caller, which owns
 * the viewer.
 */
import { Image } from 'expo-image';
import { StyleSheet } from 'react-native';
import { ChatBubble } from '@/chat/ChatBubble';
import { resolveUrl } from '@/core/api/mediaAddress';
import type { OrderMessage } from '@/records/parserOrders';
import { renderVkText } from '@/text/renderVkText';
import { withAndroidBubbleSpace } from '@/ui/format/withAndroidBubbleSpace';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

type Props = {
  message: OrderMessage;
  isOwn: boolean;
  /** Who wrote it, where its side doesn't show it. */
  author?: string;
  /**
   * Gets the resolved address, ready for the viewer, not the image_path of the message.
   */
  onOpenImage: (address: string) => void;
};

export function OrderBubble({ message: { text, image_path }, isOwn, author, onOpenImage }: Props) {
  const { colors, ink } = useAppTheme();
  // Without an address the picture is left out. The address is also the recyclingKey, which keeps
  // a reused row from showing the previous message's picture while its own loads.
  const address = resolveUrl(image_path);
  // An author that is passed is written inside the bubble, and ChatBubble then gets none, so the
  // name isn't given twice. Without one ChatBubble gets "Вы" or "Поддержка", according to the
  // side.
  return (
    <ChatBubble
      isOwn={isOwn}
      author={author ? undefined : isOwn ? 'Вы' : 'Поддержка'}
      style={styles.bubble}
    >
      {author && (
        <AppText variant="tiny" tone={isOwn ? 'text' : 'sub'}>
          {author}
        </AppText>
      )}
      {address && (
        <AppPress
          onPress={() => onOpenImage(address)}
          accessibilityLabel="Открыть фото"
          style={styles.press}
        >
          <Image
            source={address}
            recyclingKey={address}
            cachePolicy="memory-disk"
            style={[styles.image, { backgroundColor: colors.g2 }]}
          />
        </AppPress>
      )}
      {text ? (
        <AppText selectable variant="row" style={styles.text}>
          {renderVkText(withAndroidBubbleSpace(text), ink.text, ink.accent)}
        </AppText>
      ) : null}
    </ChatBubble>
  );
}

/**
 * The picture has a fixed size, so the bubble doesn't jump when it loads, and maxWidth narrows it
 * in a tight bubble. Without alignSelf the area to press would stretch over the whole width of the
 * bubble.
 */
const styles = StyleSheet.create({
  bubble: { gap: Spacing.xs },
  press: { alignSelf: 'flex-start' },
  image: { width: 200, height: 150, maxWidth: '100%', borderRadius: Radius.md },
  text: { lineHeight: 21 },
});
