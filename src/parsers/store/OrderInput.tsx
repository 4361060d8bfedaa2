/*
 * Lets the user write a text or send a picture to one chat of an order. Both live in orderMessages
 * as separate drafts, so a failed send leaves them there to be tried again. A picture is uploaded
 * first; its address then becomes the draft, and the draft is sent. When a new own message appears
 * in the chat, the drafts are checked again, since an earlier send may have succeeded without its
 * reply coming through.
 */
import { isCancel } from 'axios';
import { Image } from 'expo-image';
import ImagePlus from 'lucide-react-native/icons/image-plus';
import X from 'lucide-react-native/icons/x';
import { useEffect, useEffectEvent } from 'react';
import { StyleSheet, View } from 'react-native';
import { ChatInput } from '@/chat/ChatInput';
import { resolveUrl } from '@/core/api/mediaAddress';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { toast } from '@/core/toast';
import { pickFromGallery } from '@/platform/files/imagePicker';
import { uploadPicture } from '@/post/media/uploadPicture';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { useInSight } from '@/ui/layout/useInSight';
import { Radius, Spacing } from '@/ui/tokens';
import { useBusy } from '@/ui/useBusy';
import {
  checkOrderDrafts,
  getOrderDraftKey,
  type OrderChat,
  orderMessages,
  sendOrderPicture,
  useOrderTransport,
} from './orderMessages';

/**
 * The longest text that the field accepts, in characters.
 */
const LONGEST = 4096;

type Props = {
  chat: OrderChat;
  placeholder: string;
  /** The newest message from this side of the chat. */
  newestOwnId: string | undefined;
  /**
   * Called after a text or a picture has been sent, and not after a failure.
   */
  onSent?: () => void;
};

/**
 * Writes to one chat of an order. Another chat needs another `key`: a letter typed while the chats change would take
 * the whole text of the field along.
 */
export function OrderInput({ chat, placeholder, newestOwnId, onSent }: Props) {
  // The text and the picture have separate keys, so one can wait or fail without blocking the
  // other. The text of the picture's draft is the address of the uploaded file.
  const textKey = getOrderDraftKey(chat);
  const pictureKey = getOrderDraftKey(chat, 'picture');
  const { text, problem } = orderMessages.useDraft(textKey);
  const isSending = orderMessages.useIsSending(textKey);
  const picture = orderMessages.useDraft(pictureKey);
  const picking = useBusy();
  const isInSight = useInSight();
  const transport = useOrderTransport();

  // An effect event sees the current chat and transport, so the effect below can depend on
  // newestOwnId alone and doesn't run again at each render.
  const check = useEffectEvent(() => checkOrderDrafts(chat, transport));
  // biome-ignore lint/correctness/useExhaustiveDependencies: a message whose reply was lost may be the one that has just appeared.
  useEffect(() => void check(), [newestOwnId]);

  // send gives back the text of a failure, or nothing on success. A toast is needed only when the
  // user has left, as the field shows the problem otherwise.
  async function sendText() {
    const failure = await orderMessages.send(textKey, transport, chat);
    if (!failure) onSent?.();
    // The field shows it, if it is still there.
    else if (!isInSight()) tellFailure(failure);
  }

  // Sends the picture that is already in the draft, so it serves both a new picture and the
  // "Повторить" link. Its failure is told in sight too, because the strip above the field doesn't
  // give the reason.
  async function sendPicture() {
    const failure = await sendOrderPicture(chat, transport);
    if (failure) tellFailure(failure);
    else onSent?.();
  }

  // Sight is checked when the failure comes, not when the sending began. A user who has gone
  // elsewhere meanwhile gets the chat named before the reason.
  const tellFailure = (failure: string) =>
    toast.error(isInSight() ? failure : `Переписка по заказу. ${failure}`);

  // Picks, uploads, stores and sends, in that order. A failed upload leaves no draft, while a
  // failed send leaves one with an address, so trying again needs no second upload.
  async function sendNewPicture() {
    const address = await pickAndUploadChatImage();
    // The user closed the gallery without choosing, which isn't an error.
    if (!address) return;
    // It was begun before the chat was closed and opened again.
    if (orderMessages.read(pictureKey).text)
      throw new Error('Сначала отправьте то, которое уже ждёт');
    // Stored before sending, because sendOrderPicture is given no address and relies on the draft.
    orderMessages.change(pictureKey, { text: address });
    await sendPicture();
  }

  // A cancelled request stays silent. Other errors, including the one about a picture that already
  // waits, are told with their message.
  function tellNotSent(error: unknown) {
    if (!isCancel(error)) tellFailure(`Не удалось отправить фото. ${extractErrorMessage(error)}`);
  }

  // A picture waits when it has an address and isn't being sent. The strip with its thumbnail
  // shows then, and the gallery button is disabled, so a new picture can't replace the waiting
  // one.
  const isPictureLeft = picture.text !== '' && !picture.isSending;
  return (
    <ChatInput
      text={text}
      isSending={isSending}
      problem={problem}
      placeholder={placeholder}
      maxLength={LONGEST}
      sendLabel="Отправить сообщение"
      onChange={(typed) => orderMessages.change(textKey, { text: typed })}
      onSend={() => void sendText()}
      left={
        <IconButton
          icon={ImagePlus}
          label="Отправить фото"
          tone="sub"
          busy={picking.isBusy || picture.isSending}
          disabled={isPictureLeft}
          onPress={() => void picking.run(sendNewPicture, tellNotSent)}
          style={styles.pick}
        />
      }
    >
      {isPictureLeft && (
        <View style={styles.picture}>
          <Image source={resolveUrl(picture.text)} style={styles.thumbnail} />
          <AppText variant="note" tone="err" style={styles.fill}>
            Фото ждёт отправки
          </AppText>
          <AppLink
            title="Повторить"
            variant="note"
            accessibilityLabel="Повторить отправку фото"
            onPress={() => void sendPicture()}
            style={styles.retry}
          />
          <IconButton
            icon={X}
            label="Убрать фото"
            size="sm"
            tone="sub"
            onPress={() => orderMessages.drop(pictureKey)}
          />
        </View>
      )}
    </ChatInput>
  );
}

/** The address of a picture from the gallery; undefined when the user picks none. */
async function pickAndUploadChatImage(): Promise<string | undefined> {
  // An empty selection leaves image undefined, and the upload is skipped.
  const [image] = await pickFromGallery({ quality: 0.8 });
  return image && uploadPicture(image);
}

/**
 * The gallery button is given the same height as the thumbnail.
 */
const styles = StyleSheet.create({
  pick: { height: 44 },
  picture: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  thumbnail: { width: 44, height: 44, borderRadius: Radius.sm },
  fill: { flex: 1 },
  retry: { alignSelf: 'center' },
});
