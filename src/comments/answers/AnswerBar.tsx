import { type ComponentRef, useEffect, useEffectEvent, useRef } from 'react';
import { StyleSheet, type TextInput, View } from 'react-native';
import { ChatInput } from '@/chat/ChatInput';
import { getCommentKey, useDeletedComments } from '@/comments/deletion/deletedComments';
import { findCommunity } from '@/core/community/communityIds';
import { quoteName } from '@/core/community/communityNames';
import { useSettings } from '@/core/settings/settings';
import { quoteText } from '@/text/quoteText';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';
import { type AnswerTarget, answers } from './answers';
import { useReplyTransport } from './useReplyTransport';

const MAX_LENGTH = 2000;
// Android doesn't open the keyboard for a field without a layout.
const FOCUS_DELAY_MS = 100;

type Props = {
  /** The draft that the bar edits: the key of a post, or a fixed one for the feed. */
  draftKey: string;
  /** For comments on the post itself. Without it the bar is hidden until a comment is chosen. */
  defaultTarget?: AnswerTarget;
  placeholder: string;
};

/** The input for answers to comments. Shows who is answered and in the name of which community. */
export function AnswerBar({ draftKey, defaultTarget, placeholder }: Props) {
  const { data: settings } = useSettings({ snapshot: true });
  const { text, target = defaultTarget, begunAt } = answers.useDraft(draftKey);
  const isSending = answers.useIsSending(draftKey);
  const waiting = answers.useWaiting(draftKey);
  const transport = useReplyTransport(defaultTarget !== undefined);
  const field = useRef<ComponentRef<typeof TextInput>>(null);
  const deleted = useDeletedComments();
  const isCommentDeleted =
    target?.comment && deleted.includes(getCommentKey(target.group_id, target.comment.id));

  const checkUnconfirmed = useEffectEvent(() => answers.checkUnconfirmed(draftKey, transport));
  useEffect(() => void checkUnconfirmed(), []);
  useEffect(() => {
    // Don't open the keyboard for a draft that was restored.
    if (!begunAt || Date.now() - begunAt > 1000) return;
    const timer = setTimeout(() => field.current?.focus(), FOCUS_DELAY_MS);
    return () => clearTimeout(timer);
  }, [begunAt]);

  const isEmpty = text.trim() === '';
  useEffect(() => {
    // A typed answer stays: its text may be wanted elsewhere.
    if (isCommentDeleted && isEmpty) answers.drop(draftKey);
  }, [isCommentDeleted, isEmpty, draftKey]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs when another comment is chosen, or none.
  useEffect(() => {
    // One that failed while somebody else was answered.
    if (isEmpty) answers.bringBack(draftKey);
  }, [isEmpty, begunAt, draftKey]);

  if (!target) return null;
  const group = findCommunity(settings?.groups, target.group_id);
  return (
    <ChatInput
      ref={field}
      text={text}
      isSending={isSending}
      placeholder={placeholder}
      maxLength={MAX_LENGTH}
      onChange={(typed) => answers.change(draftKey, { text: typed })}
      onSend={() => void answers.send(draftKey, transport, defaultTarget)}
    >
      {(target.comment || !isEmpty) && (
        <View style={styles.line}>
          <View style={styles.fill}>
            <AppText variant="note" weight="medium" numberOfLines={2}>
              {`От имени ${quoteName(group?.display_name ?? target.groupName ?? target.group_id)}`}
            </AppText>
            {target.comment && (
              <AppText variant="note" tone="sub" numberOfLines={2}>
                {`Ответ для: ${target.comment.authorName}`}
              </AppText>
            )}
          </View>
          <AppLink title="Отмена" variant="note" onPress={() => answers.drop(draftKey)} />
        </View>
      )}
      {waiting !== '' && (
        <AppText variant="note" tone="sub">
          {`Не отправлено, вернётся в поле после этого ответа: ${quoteText(waiting)}`}
        </AppText>
      )}
    </ChatInput>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: Spacing.md },
  fill: { flex: 1 },
});
