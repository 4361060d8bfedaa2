import X from 'lucide-react-native/icons/x';
import { type ReactNode, useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { useStore } from 'zustand';
import { clipped } from '@/platform/screen/clipped';
import { useFontScale } from '@/platform/screen/fontScale';
import { pasteInto } from '@/ui/format/pasteInto';
import { sanitizeText } from '@/ui/format/sanitizeText';
import { AppButton } from '@/ui/kit/AppButton';
import { AppCard } from '@/ui/kit/AppCard';
import { AppInput } from '@/ui/kit/AppInput';
import { AppText } from '@/ui/kit/AppText';
import { CardSubject } from '@/ui/kit/CardSubject';
import { IconButton } from '@/ui/kit/IconButton';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { homeStyles } from '../homeStyles';
import type { LinkList } from './createLinkList';
import { FOLD_MS } from './createSlots';
import { isFilled, isWaiting } from './LinkSlot';
import { detectLinkType, getLinkKey } from './linkType';
import { SlotActions } from './SlotActions';

type Props = {
  list: LinkList;
  id: string;
  /** Its position in the list, from 0. */
  index: number;
  isLast: boolean;
};

/** One link, with what can be done with its post. */
export function PostSlot({ list, id, index, isLast }: Props) {
  const { colors } = useAppTheme();
  const letters = useFontScale();
  const slot = useStore(list.store, ({ slots }) => slots.find((each) => each.id === id));
  const isBusy = useStore(list.store, ({ sendingAll }) => sendingAll > 0);
  const duplicate = useStore(list.store, ({ slots }) => {
    const post = slot && getLinkKey(slot.text);
    return post ? slots.findIndex((each) => isWaiting(each) && getLinkKey(each.text) === post) : -1;
  });
  if (!slot) return null;

  const { text, state, problem } = slot;
  const isLocked = isBusy || state !== undefined;
  const isUnsupported = isFilled(slot) && detectLinkType(text) === 'unknown';
  const write = (typed: string) => list.write(id, typed);
  return (
    <FoldingCard isFolding={state === 'sent'}>
      <CardSubject value={`#${index + 1}`}>
        <AppCard
          style={[
            homeStyles.card,
            styles.card,
            isUnsupported && { backgroundColor: `${colors.err}14` },
          ]}
        >
          <View style={homeStyles.head}>
            <AppText
              variant="note"
              weight="semibold"
              tone={isUnsupported ? 'text' : 'accent'}
              style={homeStyles.title}
            >
              {`#${index + 1}`}
            </AppText>
            {!isLast && isFilled(slot) && !isLocked && (
              <IconButton
                icon={X}
                size="sm"
                tone="sub"
                label="Убрать ссылку"
                onPress={() => list.remove(id)}
                style={homeStyles.close}
              />
            )}
          </View>
          <View style={styles.line}>
            <AppInput
              nested
              multiline
              numberOfLines={2}
              placeholder="Ссылка на пост VK или Telegram"
              accessibilityLabel={`Ссылка на пост VK или Telegram, #${index + 1}`}
              keyboardType="url"
              value={text}
              onChangeText={(typed) => write(sanitizeText(typed))}
              editable={!isLocked}
              style={[
                styles.field,
                { flexBasis: 160 * letters, minHeight: 60 * letters },
                isUnsupported && { backgroundColor: `${colors.err}0f` },
              ]}
            />
            <AppButton
              title="Вставить"
              variant="secondary"
              fullWidth={false}
              disabled={isLocked}
              onPress={() => void pasteInto(write)}
            />
          </View>
          {isUnsupported && <AppText tone="err">Введите ссылку на пост VK или Telegram</AppText>}
          {duplicate >= 0 && duplicate < index && (
            <AppText tone="warn">{`Тот же пост, что в #${duplicate + 1}`}</AppText>
          )}
          {/* Not announced to screen readers: a toast has done that. */}
          {problem && <AppText tone="err">{problem}</AppText>}
          <SlotActions list={list} slot={slot} isBusy={isBusy} />
        </AppCard>
      </CardSubject>
    </FoldingCard>
  );
}

/** Folds up its content before it is removed, so that the list doesn't jump. */
function FoldingCard({ isFolding, children }: { isFolding: boolean; children: ReactNode }) {
  const height = useSharedValue(0);
  const share = useSharedValue(1);
  useEffect(() => {
    if (isFolding) share.set(withTiming(0, { duration: FOLD_MS }));
  }, [isFolding, share]);
  const fold = useAnimatedStyle(() => {
    const left = share.get();
    const look = { opacity: left, marginBottom: Spacing.md * left };
    return isFolding ? { ...look, height: height.get() * left } : look;
  });
  return (
    <Animated.View
      onLayout={({ nativeEvent }) => {
        if (!isFolding) height.set(nativeEvent.layout.height);
      }}
      style={[isFolding && clipped, fold]}
    >
      {children}
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  // The gap below the card folds up together with it.
  card: { marginBottom: 0, paddingVertical: Spacing.md },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: Spacing.sm },
  field: { flexGrow: 1, minWidth: 0, maxWidth: '100%' },
});
