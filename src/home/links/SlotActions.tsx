import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { useActiveGroup } from '@/core/community/activeGroup';
import { findCommunity } from '@/core/community/communityIds';
import { CHECKING_OUTCOME_TEXT, usePublication } from '@/garage/data/writes/publications';
import { CardActions, CardButton } from '@/ui/card/CardButton';
import { AppText } from '@/ui/kit/AppText';
import { ToggleSwitch } from '@/ui/kit/ToggleSwitch';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { homeName } from '../homeName';
import type { LinkList } from './createLinkList';
import type { LinkSlot } from './LinkSlot';
import { detectLinkType } from './linkType';
import { SlotTime } from './SlotTime';

type Props = { list: LinkList; slot: LinkSlot; isBusy: boolean };

/** The buttons that send the post behind a link, and its options: time and source. */
export function SlotActions({ list, slot, isBusy }: Props) {
  const { colors } = useAppTheme();
  const { activeGroup, groups } = useActiveGroup();
  const openingId = useStore(list.store, (state) => state.openingId);
  const { id, text, state, includeSource } = slot;
  const isCheckingOutcome = usePublication(slot.request?.id ?? '') === 'checking';
  const type = detectLinkType(text);
  const isLocked = isBusy || state !== undefined;
  if (type === 'unknown') return null;

  const toComposer = (
    <CardButton
      label="В Креатив"
      variant={type === 'telegram' ? 'accent' : 'plain'}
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

  const { community = activeGroup } = slot;
  // It may have been renamed since.
  const target = community && (findCommunity(groups, community.group_id) ?? community);
  return (
    <>
      {target && <AppText>{`В: ${homeName(target)}`}</AppText>}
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
          {state || isCheckingOutcome ? (
            <View style={styles.sending} aria-live="polite">
              <ActivityIndicator size="small" color={colors.accent} />
              <AppText tone="sub" style={styles.progress}>
                {isCheckingOutcome
                  ? CHECKING_OUTCOME_TEXT
                  : state === 'checking'
                    ? 'Проверяем…'
                    : 'Отправляем…'}
              </AppText>
            </View>
          ) : (
            <>
              <CardButton
                label="В VK"
                variant="accent"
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
  // Cancels the card's padding, as the buttons have edges of their own.
  foot: { marginTop: -Spacing.md, marginBottom: -Spacing.sm },
  hint: { fontStyle: 'italic' },
  options: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: Spacing.sm },
  source: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm, marginLeft: 'auto' },
  progress: { flexShrink: 1 },
  sending: {
    flexDirection: 'row',
    flexShrink: 1,
    alignItems: 'center',
    gap: Spacing.sm,
    minHeight: 40,
  },
});
