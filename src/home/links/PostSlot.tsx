import X from 'lucide-react-native/icons/x';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { useActiveGroup } from '@/core/community/activeGroup';
import { LOOKING_TEXT, usePublication } from '@/garage/data/writes/publications';
import { useLetterScale } from '@/platform/screen/letterScale';
import { CardActions, CardButton } from '@/post/card/CardButton';
import { AppButton } from '@/ui/kit/AppButton';
import { AppCard } from '@/ui/kit/AppCard';
import { AppInput } from '@/ui/kit/AppInput';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { ToggleSwitch } from '@/ui/kit/ToggleSwitch';
import { useAppTheme } from '@/ui/ThemeProvider';
import { pasteInto } from '@/ui/text/pasteInto';
import { sanitizeText } from '@/ui/text/sanitizeText';
import { Spacing } from '@/ui/tokens';
import { homeStyles } from '../homeStyles';
import type { LinkList } from './createLinkList';
import { FoldingCard } from './FoldingCard';
import { isFilled, isWaiting, type LinkSlot } from './LinkSlot';
import { detectLinkType, postOf } from './linkType';
import { SlotTime } from './SlotTime';

type Props = {
  list: LinkList;
  id: string;
  /** Its place in the list, from 0. */
  index: number;
  isLast: boolean;
};

/** One link, with what can be done with its post. */
export function PostSlot({ list, id, index, isLast }: Props) {
  const { colors } = useAppTheme();
  const letters = useLetterScale();
  const slot = useStore(list.store, ({ slots }) => slots.find((each) => each.id === id));
  const isBusy = useStore(list.store, ({ sendingAll }) => sendingAll > 0);
  const twin = useStore(list.store, ({ slots }) => {
    const post = slot && postOf(slot.text);
    return post ? slots.findIndex((each) => isWaiting(each) && postOf(each.text) === post) : -1;
  });
  if (!slot) return null;

  const { text, state, problem } = slot;
  const isLocked = isBusy || state !== undefined;
  const isForeign = isFilled(slot) && detectLinkType(text) === 'unknown';
  const write = (typed: string) => list.write(id, typed);
  return (
    <FoldingCard isFolding={state === 'sent'}>
      <AppCard
        style={[homeStyles.card, styles.card, isForeign && { backgroundColor: `${colors.err}14` }]}
      >
        <View style={homeStyles.head}>
          <AppText
            variant="note"
            weight="semibold"
            tone={isForeign ? 'text' : 'accent'}
            style={homeStyles.title}
          >
            {`#${index + 1}`}
          </AppText>
          {!isLast && isFilled(slot) && !isLocked && (
            <IconButton
              icon={X}
              size="sm"
              tone="sub"
              label={`Убрать ссылку #${index + 1}`}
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
              isForeign && { backgroundColor: `${colors.err}0f` },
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
        {isForeign && <AppText tone="err">Введите ссылку на пост VK или Telegram</AppText>}
        {twin >= 0 && twin < index && (
          <AppText tone="warn">{`Тот же пост, что в #${twin + 1}`}</AppText>
        )}
        {/* A toast has read it aloud. */}
        {problem && <AppText tone="err">{problem}</AppText>}
        <SlotActions list={list} slot={slot} isBusy={isBusy} />
      </AppCard>
    </FoldingCard>
  );
}

type ActionsProps = { list: LinkList; slot: LinkSlot; isBusy: boolean };

function SlotActions({ list, slot, isBusy }: ActionsProps) {
  const { colors } = useAppTheme();
  const { activeGroup } = useActiveGroup();
  const openingId = useStore(list.store, (state) => state.openingId);
  const { id, text, state, includeSource } = slot;
  const isLooking = usePublication(slot.request?.id ?? '') === 'looking';
  const type = detectLinkType(text);
  const isLocked = isBusy || state !== undefined;
  if (type === 'unknown') return null;

  const toComposer = (
    <CardButton
      label="В Креатив"
      look={type === 'telegram' ? 'accent' : 'plain'}
      busy={openingId === id}
      disabled={isLocked || (openingId !== null && openingId !== id)}
      edge={type === 'telegram' ? 'left' : undefined}
      onPress={() => void list.toCreativity(id)}
    />
  );
  if (type === 'telegram') {
    return (
      <>
        <AppText tone="accent" style={styles.hint}>
          Telegram — откроется в редакторе
        </AppText>
        <View style={styles.foot}>
          <CardActions>{toComposer}</CardActions>
        </View>
      </>
    );
  }

  // A post under way names the community that it goes to, whichever is chosen above by now.
  const target = slot.target ?? activeGroup;
  return (
    <>
      {target && <AppText>{`В: ${target.display_name}`}</AppText>}
      <View style={styles.options}>
        <SlotTime
          value={slot.scheduledAt}
          onChange={(scheduledAt) => list.change(id, { scheduledAt, problem: undefined })}
          disabled={isLocked}
        />
        <View style={styles.source}>
          <AppText tone="sub">Источник</AppText>
          <ToggleSwitch
            value={includeSource}
            onValueChange={(next) => list.change(id, { includeSource: next })}
            disabled={isLocked}
            accessibilityLabel="Источник"
          />
        </View>
      </View>
      <View style={styles.foot}>
        <CardActions>
          {state || isLooking ? (
            <View style={styles.sending} aria-live="polite">
              <ActivityIndicator size="small" color={colors.accent} />
              <AppText tone="sub" style={styles.progress}>
                {isLooking ? LOOKING_TEXT : state === 'checking' ? 'Проверяем…' : 'Отправляем…'}
              </AppText>
            </View>
          ) : (
            <>
              <CardButton
                label="В VK"
                look="accent"
                edge="left"
                disabled={isBusy}
                onPress={() => void list.sendVk(id)}
              />
              {toComposer}
              <CardButton
                label="В Гараж"
                disabled={isBusy}
                onPress={() => void list.sendGarage(id)}
              />
            </>
          )}
        </CardActions>
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  // The gap below belongs to what folds up.
  card: { marginBottom: 0, paddingVertical: Spacing.md },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: Spacing.sm },
  field: { flexGrow: 1, flexShrink: 1, minWidth: 0 },
  // Its own edges take the place of the card's.
  foot: { marginTop: -Spacing.md, marginBottom: -Spacing.sm },
  hint: { fontStyle: 'italic' },
  options: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: Spacing.sm },
  source: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm, marginLeft: 'auto' },
  progress: { flexShrink: 1 },
  sending: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm, minHeight: 40 },
});
