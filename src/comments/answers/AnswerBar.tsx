import { type ComponentRef, useEffect, useEffectEvent, useRef } from 'react';
import { StyleSheet, type TextInput, View } from 'react-native';
import { ChatInput } from '@/chat/ChatInput';
import { quoteName } from '@/core/community/communityNames';
import { useSettings } from '@/core/settings/settings';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';
import {
  type AnswerTarget,
  changeAnswer,
  dropAnswer,
  openAnswers,
  sendAnswer,
  settleDoubt,
  useAnswer,
} from './answers';
import { useReplyTransport } from './useReplyTransport';

const LONGEST = 2000;
// Android opens no keyboard for a field that is not laid out yet.
const FOCUS_DELAY_MS = 100;

type Props = {
  /** The screen that it is written on. */
  place: string;
  /** The post above the bar, answered while no comment is chosen. Without it the bar waits for one. */
  usual?: AnswerTarget;
  placeholder: string;
  /** Tells what is missing, when something is. */
  isStopped?: (target: AnswerTarget) => boolean;
};

/** Where an answer is written; says whom it answers and in whose name. */
export function AnswerBar({ place, usual, placeholder, isStopped }: Props) {
  const { data: settings } = useSettings({ snapshot: true });
  const { text, target = usual, begunAt, isSending = false } = useAnswer(place);
  const way = useReplyTransport(usual !== undefined);
  const field = useRef<ComponentRef<typeof TextInput>>(null);

  const settle = useEffectEvent(() => settleDoubt(place, way));
  useEffect(() => {
    void openAnswers().then(() => settle());
  }, []);
  useEffect(() => {
    // An answer found again waits without the keyboard.
    if (!begunAt || Date.now() - begunAt > 1000) return;
    const timer = setTimeout(() => field.current?.focus(), FOCUS_DELAY_MS);
    return () => clearTimeout(timer);
  }, [begunAt]);

  if (!target) return null;
  const group = settings?.groups.find(({ group_id }) => group_id === target.group_id);
  return (
    <ChatInput
      ref={field}
      text={text}
      isSending={isSending}
      placeholder={placeholder}
      maxLength={LONGEST}
      onChange={(typed) => changeAnswer(place, { text: typed })}
      onSend={() => {
        if (!isStopped?.(target)) void sendAnswer(place, way, usual);
      }}
    >
      {(target.comment || text.trim() !== '') && (
        <View style={styles.line}>
          <View style={styles.fill}>
            <AppText variant="note" weight="medium" numberOfLines={2}>
              {`От имени ${quoteName(group?.display_name ?? target.groupName ?? target.group_id)}`}
            </AppText>
            {target.comment && (
              <AppText variant="note" tone="sub" numberOfLines={1}>
                {`Ответ ${target.comment.authorName}`}
              </AppText>
            )}
          </View>
          <AppLink
            title="Отмена"
            variant="note"
            disabled={isSending}
            onPress={() => dropAnswer(place)}
          />
        </View>
      )}
    </ChatInput>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: Spacing.md },
  fill: { flex: 1 },
});
