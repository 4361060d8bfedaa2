import CheckCheck from 'lucide-react-native/icons/check-check';
import Ellipsis from 'lucide-react-native/icons/ellipsis';
import { StyleSheet, View } from 'react-native';
import { ChatBubble } from '@/chat/ChatBubble';
import type { VkMessage } from '@/records/vk/vk';
import { quoteText } from '@/text/quoteText';
import { renderVkText } from '@/text/renderVkText';
import { formatDate } from '@/ui/format/formatDate';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppText } from '@/ui/kit/AppText';
import { CardSubject } from '@/ui/kit/CardSubject';
import { IconButton } from '@/ui/kit/IconButton';
import { SpokenText } from '@/ui/kit/SpokenText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { type Authors, getAuthorInfo } from '@/vk/authors';
import { canBeUsed } from './extractMessageContent';
import { MessageAttachment } from './MessageAttachment';
import type { MessagePresses } from './MessagePresses';

type Props = {
  message: VkMessage;
  /** Whether the other person has read it; for the community's own messages. Unknown in a group chat. */
  isRead?: boolean;
  authors: Authors;
  /** The label of the day, for its first message. */
  dateLabel?: string;
  presses: MessagePresses & { onActions: (message: VkMessage) => void };
};

/** A message with its attachments and the messages that it forwards. */
export function MessageBubble({ message, isRead, authors, dateLabel, presses }: Props) {
  const { colors } = useAppTheme();
  const { id, from_id, out, text, date, attachments, fwd_messages } = message;
  const isOwn = out === 1;
  const time = formatDate(new Date(date * 1000), 'HH:mm');
  return (
    <>
      {dateLabel && (
        <View style={[styles.day, { backgroundColor: colors.g2 }]}>
          <AppText variant="note" tone="sub">
            {dateLabel}
          </AppText>
        </View>
      )}
      <ChatBubble
        isOwn={isOwn}
        author={isOwn ? 'Вы' : getAuthorInfo(from_id, authors).name}
        style={styles.bubble}
      >
        <CardSubject value={quoteText(text) || time}>
          <Content {...{ id, text, attachments, authors, presses }} />
          {fwd_messages.map((forwarded, index) => {
            const { from_id } = forwarded;
            const isKnown = from_id in authors.profiles || (-from_id) in authors.groups;
            const whose = isKnown
              ? `Переслано от: ${getAuthorInfo(from_id, authors).name}`
              : 'Пересланное сообщение';
            return (
              <View
                // biome-ignore lint/suspicious/noArrayIndexKey: VK names forwarded messages by nothing else.
                key={`${id} ${index}`}
                accessible
                style={[styles.forwarded, { borderLeftColor: colors.accent }]}
              >
                <SpokenText>{whose}</SpokenText>
                <Content
                  {...forwarded}
                  id={`${id} ${index}`}
                  isSmall
                  authors={authors}
                  presses={presses}
                />
              </View>
            );
          })}
          <View style={styles.foot}>
            <View style={styles.actions}>
              {canBeUsed(message) && (
                <IconButton
                  icon={Ellipsis}
                  label="Действия с сообщением"
                  size="sm"
                  tone="sub"
                  hitSlop={ACTIONS_REACH}
                  onPress={() => presses.onActions(message)}
                  style={styles.button}
                />
              )}
            </View>
            <AppText variant="tiny" tone={isOwn ? 'text' : 'sub'}>
              {time}
            </AppText>
            {isOwn && isRead !== undefined && (
              <View
                accessibilityRole="image"
                accessibilityLabel={isRead ? 'Прочитано' : 'Не прочитано'}
              >
                <AppIcon icon={CheckCheck} size={14} tone={isRead ? 'accent' : 'dim'} />
              </View>
            )}
          </View>
        </CardSubject>
      </ChatBubble>
    </>
  );
}

// The button is drawn low, so that it takes no line of its own; this gives it the usual touch area.
const ACTIONS_REACH = { top: 12, bottom: 12, left: 8, right: 8 };

type ContentProps = Pick<VkMessage, 'text' | 'attachments'> &
  Pick<Props, 'authors' | 'presses'> & { id: number | string; isSmall?: boolean };

function Content({ id, text, attachments, isSmall = false, authors, presses }: ContentProps) {
  const { ink } = useAppTheme();
  return (
    <>
      {text !== '' && (
        <AppText selectable variant={isSmall ? 'body' : 'row'} style={styles.text}>
          {renderVkText(text, ink.text, ink.accent, { onOpenVkRef: presses.onOpenRef })}
        </AppText>
      )}
      {attachments.map((attachment, index) => (
        <MessageAttachment
          // A row that is used again for another message must not bring an unfolded post along.
          // biome-ignore lint/suspicious/noArrayIndexKey: VK gives not every kind an id.
          key={`${id} ${index}`}
          attachment={attachment}
          authors={authors}
          presses={presses}
        />
      ))}
    </>
  );
}

const styles = StyleSheet.create({
  day: {
    alignSelf: 'center',
    marginVertical: Spacing.sm,
    paddingHorizontal: Spacing.md,
    paddingVertical: Spacing.xs,
    borderRadius: Spacing.md,
  },
  bubble: { gap: Spacing.xs + 2, paddingBottom: 2 },
  text: { lineHeight: 21 },
  forwarded: { gap: Spacing.xs, paddingLeft: Spacing.sm, borderLeftWidth: 2 },
  foot: { flexDirection: 'row', alignItems: 'center', gap: Spacing.xs },
  button: { width: 32, height: 24, minHeight: 24 },
  actions: { marginRight: 'auto', marginLeft: -Spacing.sm },
});
