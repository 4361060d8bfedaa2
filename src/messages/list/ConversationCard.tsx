import EllipsisVertical from 'lucide-react-native/icons/ellipsis-vertical';
import Star from 'lucide-react-native/icons/star';
import { StyleSheet, View } from 'react-native';
import { getVisibleText } from '@/text/parseContentText';
import { formatDate } from '@/ui/format/formatDate';
import { AppAvatar } from '@/ui/kit/AppAvatar';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { CountPill } from '@/ui/kit/CountPill';
import { IconButton } from '@/ui/kit/IconButton';
import { useTitleLines } from '@/ui/kit/useTitleLines';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { type ConversationItem, isUnread } from '../data/conversations';
import { CLEARING } from '../data/conversationWrites';
import type { Peer } from '../data/peer';

type Props = {
  item: ConversationItem;
  peer: Peer;
  now: Date;
  /** Its history is being deleted. */
  isClearing: boolean;
  onPress: (peerId: number) => void;
  onMenu: (item: ConversationItem) => void;
};

/** A conversation in the list, with its last message. */
export function ConversationCard({ item, peer, now, isClearing, onPress, onMenu }: Props) {
  const { colors, ink, fills } = useAppTheme();
  const { conversation, last_message: last } = item;
  const isNew = isUnread(conversation);
  const preview = isClearing ? CLEARING : last && getPreview(last);
  const weight = isNew ? 'semibold' : 'regular';
  const nameLines = useTitleLines();
  return (
    <View style={[styles.row, isNew && { backgroundColor: `${colors.accent}12` }]}>
      <AppPress
        onPress={() => onPress(peer.id)}
        accessibilityLabel={[
          peer.name,
          isNew && 'есть непрочитанное',
          conversation.important && 'важный диалог',
          last && formatTime(last.date, now),
          preview,
        ]
          .filter(Boolean)
          .join(', ')}
        style={styles.press}
      >
        <AppAvatar name={peer.name} photo={peer.photo} size={48} />
        <View style={styles.texts}>
          <View style={styles.line}>
            {conversation.important && <Star size={14} color={ink.accent} fill={ink.accent} />}
            <AppText variant="row" weight={weight} numberOfLines={nameLines} style={styles.fill}>
              {peer.name}
            </AppText>
            {last && (
              <AppText variant="note" tone={isNew ? 'text' : 'sub'}>
                {formatTime(last.date, now)}
              </AppText>
            )}
          </View>
          <View style={styles.line}>
            <AppText
              tone={isNew ? 'text' : 'sub'}
              weight={isNew ? 'medium' : 'regular'}
              numberOfLines={1}
              style={styles.fill}
            >
              {preview}
            </AppText>
            <CountPill count={conversation.unread_count} />
            {isNew && conversation.unread_count === 0 && (
              <View style={[styles.dot, { backgroundColor: fills.accent }]} />
            )}
          </View>
        </View>
      </AppPress>
      <IconButton
        icon={EllipsisVertical}
        label={`Действия с диалогом: ${peer.name}`}
        tone="sub"
        size="sm"
        onPress={() => onMenu(item)}
      />
    </View>
  );
}

const getPreview = ({ out, text }: NonNullable<ConversationItem['last_message']>) =>
  `${out === 1 ? 'Вы: ' : ''}${getVisibleText(text, 200) || 'Вложение'}`;

const formatTime = (seconds: number, now: Date) =>
  formatDate(new Date(seconds * 1000), 'chat', now);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', paddingRight: Spacing.sm },
  press: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.md,
    minHeight: 68,
    paddingLeft: Spacing.lg,
    paddingRight: Spacing.xs,
    paddingVertical: Spacing.sm,
  },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  line: { flexDirection: 'row', alignItems: 'center', gap: Spacing.xs + 2 },
  fill: { flex: 1, minWidth: 0 },
  dot: { width: 10, height: 10, borderRadius: Radius.full },
});
