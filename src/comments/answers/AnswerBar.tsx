import ArrowUp from 'lucide-react-native/icons/arrow-up';
import { type ComponentRef, useEffect, useEffectEvent, useRef } from 'react';
import { StyleSheet, type TextInput, View } from 'react-native';
import { quotedName } from '@/core/community/quotedName';
import { useSettings } from '@/core/settings/settings';
import { AppInput } from '@/ui/kit/AppInput';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { useAppTheme } from '@/ui/ThemeProvider';
import { sanitizeText } from '@/ui/text/sanitizeText';
import { Radius, Spacing } from '@/ui/tokens';
import {
  type AnswerTarget,
  answerKeeper,
  changeAnswer,
  dropAnswer,
  sendAnswer,
  settleDoubt,
  useAnswer,
} from './answers';
import { useAnswerWay } from './useAnswerWay';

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
  const { colors, fills } = useAppTheme();
  const { bottom } = useScreenInsets();
  const { data: settings } = useSettings({ snapshot: true });
  const { text, target = usual, begunAt, isSending = false } = useAnswer(place);
  const way = useAnswerWay(usual !== undefined);
  const field = useRef<ComponentRef<typeof TextInput>>(null);

  const settle = useEffectEvent(() => settleDoubt(place, way));
  useEffect(() => {
    void answerKeeper.open().then(() => settle());
  }, []);
  useEffect(() => {
    // An answer found again waits without the keyboard.
    if (!begunAt || Date.now() - begunAt > 1000) return;
    const timer = setTimeout(() => field.current?.focus(), FOCUS_DELAY_MS);
    return () => clearTimeout(timer);
  }, [begunAt]);

  if (!target) return null;
  const group = settings?.groups.find(({ group_id }) => group_id === target.group_id);
  const isEmpty = text.trim() === '';
  return (
    <View
      style={[
        styles.bar,
        { backgroundColor: colors.bg, borderTopColor: colors.sep },
        { paddingBottom: bottom + Spacing.sm },
      ]}
    >
      {(target.comment || !isEmpty) && (
        <View style={styles.line}>
          <View style={styles.fill}>
            <AppText variant="note" weight="medium" numberOfLines={2}>
              {`От имени ${quotedName(group?.display_name ?? target.groupName ?? target.group_id)}`}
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
      <View style={styles.row}>
        <AppInput
          ref={field}
          multiline
          value={text}
          editable={!isSending}
          maxLength={LONGEST}
          placeholder={placeholder}
          autoCapitalize="sentences"
          autoCorrect
          onChangeText={(typed) => changeAnswer(place, { text: sanitizeText(typed) })}
          style={styles.field}
        />
        <IconButton
          icon={ArrowUp}
          label="Отправить"
          tone="onAccent"
          disabled={isEmpty}
          busy={isSending}
          onPress={() => {
            if (!isStopped?.(target)) void sendAnswer(place, way, usual);
          }}
          style={[styles.send, { backgroundColor: fills.accent }]}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    paddingTop: Spacing.sm,
    paddingHorizontal: Spacing.md,
    gap: Spacing.xs,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  line: { flexDirection: 'row', alignItems: 'center', gap: Spacing.md },
  fill: { flex: 1 },
  row: { flexDirection: 'row', alignItems: 'flex-end', gap: Spacing.sm },
  field: { flex: 1, maxHeight: 100 },
  send: { width: 44, height: 44, borderRadius: Radius.full },
});
