/*
 * Shows one journal event as a card: the author, when and why the comment was caught, its text,
 * the outcome and the buttons that fit that outcome. The event's `action` decides which buttons
 * appear. Whether the text or the ban picker is open is held by the parent and comes in through
 * props, as do the handlers. Only the term being picked is kept here, inside the picker, while the
 * progress of restoring, removing and banning is read from hooks.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { BanOffer } from '@/guard/data/BanOffer';
import { BanTermChips } from '@/guard/data/BanTermChips';
import { termLabel } from '@/guard/data/banTerms';
import type { BanTerm, GuardEvent } from '@/records/settings/guard';
import { useOpenVkEntity } from '@/text/links/useOpenVkEntity';
import { getVisibleText } from '@/text/parseContentText';
import { CardActionGroup, CardActions, CardButton } from '@/ui/card/CardButton';
import { CardFrame } from '@/ui/card/CardFrame';
import { CardHeader } from '@/ui/card/CardHeader';
import { formatDate } from '@/ui/format/formatDate';
import { AppAvatar } from '@/ui/kit/AppAvatar';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';
import { useToday } from '@/ui/useNow';
import { useIsBanning } from '../data/bans';
import { isDeletion } from '../data/guardEvents';
import { actionLabel, getAuthorName, ruleLabel } from '../guardTexts';
import { useIsRemoving, useIsRestoring } from './events';

type Props = {
  gid: string;
  event: GuardEvent;
  /** The comment is shown whole, not just its first two lines. */
  isTextOpen: boolean;
  /**
   * Called on a press of the text, in both directions; the parent turns it into a new
   * `isTextOpen`.
   */
  onToggleText: () => void;
  onRestore: () => void;
  onRemove: () => void;
  /**
   * The parent owns this state, so it can keep one picker open across the whole list.
   */
  ban: {
    defaultTerm: BanTerm;
    /** The choice of a ban's term is open. */
    isOpen: boolean;
    /**
     * Both opens and closes: the ban button calls it while the picker is hidden, and the picker's
     * cancel button while it is shown.
     */
    onToggle: () => void;
    onConfirm: (term: BanTerm) => void;
  };
};

/** An event of the journal: a comment that the guard or an administrator has dealt with. */
export function GuardEventCard({
  gid,
  event,
  isTextOpen,
  onToggleText,
  onRestore,
  onRemove,
  ban,
}: Props) {
  // Restoring and removing are tracked by the event's id, so only this card's buttons turn busy.
  const isRestoring = useIsRestoring(event);
  const isRemoving = useIsRemoving(event);
  // Banning is looked up by community and author rather than by event, since a ban concerns the
  // person: it shows on another event of the same author as well.
  const isBanning = useIsBanning(gid, event.from_id);
  const { openOwner } = useOpenVkEntity();
  const { action, from_id, from_name, text, rule, matched, created_at } = event;
  const name = getAuthorName(event);
  const label = ruleLabel(rule, matched);
  // An observed event is marked, because its comment was not deleted: "наблюдение: флуд". An empty
  // label stays empty and gets no prefix, so the subtitle is then just the date.
  const reason = label && (action === 'observed' ? `наблюдение: ${label}` : label);
  // Narrower than `isDeletion`, which also accepts `deleted_banned`: such a comment can be
  // restored, but its author already has a ban, so neither the button nor the picker is offered.
  const canBan = action === 'deleted';
  const today = useToday();
  // A pending event gets a spacer instead of buttons, so it can't be restored or removed before
  // its outcome is known. Text made only of spaces is left out, so that there is no empty row to
  // press. Removal from the journal is offered for every other action, including failed and
  // skipped ones.
  return (
    <CardFrame subject={name}>
      <CardHeader
        avatar={<AppAvatar name={name} />}
        title={name}
        subtitle={
          <AppText variant="note" tone="sub">
            {[formatDate(created_at, 'HH:mm dd.MM', today), reason].filter(Boolean).join(' · ')}
          </AppText>
        }
        onPress={() => openOwner(from_id, from_name ?? undefined)}
      />
      <View style={styles.body}>
        {text.trim() !== '' && (
          <AppPress onPress={onToggleText} aria-expanded={isTextOpen}>
            <AppText variant="row" numberOfLines={isTextOpen ? undefined : 2} style={styles.text}>
              {getVisibleText(text.trim())}
            </AppText>
          </AppPress>
        )}
        <AppText variant="note" tone={action === 'failed' ? 'err' : 'sub'}>
          {actionLabel(event)}
        </AppText>
      </View>
      {action === 'pending' ? (
        <View style={styles.end} />
      ) : (
        <CardActions>
          <CardActionGroup>
            {isDeletion(event) && (
              <CardButton
                label="Восстановить"
                variant="main"
                edge="left"
                busy={isRestoring}
                onPress={onRestore}
              />
            )}
            {canBan && !ban.isOpen && (
              <CardButton
                label="Заблокировать"
                variant="danger"
                edge="left"
                onPress={ban.onToggle}
              />
            )}
            <CardButton
              label="Убрать из журнала"
              edge="left"
              busy={isRemoving}
              onPress={onRemove}
            />
          </CardActionGroup>
        </CardActions>
      )}
      {canBan && ban.isOpen && (
        <EventBanPicker
          gid={gid}
          ownerId={from_id}
          defaultTerm={ban.defaultTerm}
          busy={isBanning}
          onConfirm={ban.onConfirm}
          onCancel={ban.onToggle}
        />
      )}
    </CardFrame>
  );
}

type EventBanPickerProps = {
  gid: string;
  ownerId: number;
  defaultTerm: BanTerm;
  busy: boolean;
  /**
   * Gets the term picked at that moment, which may differ from `defaultTerm`.
   */
  onConfirm: (term: BanTerm) => void;
  onCancel: () => void;
};

/** Chooses for how long the author of a removed comment is banned. */
function EventBanPicker({
  gid,
  ownerId,
  defaultTerm,
  busy,
  onConfirm,
  onCancel,
}: EventBanPickerProps) {
  // The card mounts the picker only while it is open, so closing it discards the choice and the
  // next opening starts from the rule's term again.
  const [term, setTerm] = useState(defaultTerm);
  return (
    <View style={styles.picker}>
      <BanOffer gid={gid} ownerId={ownerId}>
        <View style={styles.terms}>
          <BanTermChips value={term} onChange={setTerm} disabled={busy} />
        </View>
        <CardButton
          label={`Заблокировать ${termLabel(term)}`}
          variant="danger"
          edge="left"
          busy={busy}
          onPress={() => onConfirm(term)}
        />
      </BanOffer>
      <CardButton label="Отмена" disabled={busy} onPress={onCancel} />
    </View>
  );
}

/**
 * `end` stands in for the row of buttons under a pending event. `terms` takes the full width,
 * which makes the buttons wrap to the line below the chips.
 */
const styles = StyleSheet.create({
  body: { gap: Spacing.sm },
  text: { lineHeight: 22, textAlign: 'left' },
  end: { height: Spacing.md },
  picker: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: Spacing.sm,
    paddingBottom: Spacing.xs + 2,
  },
  terms: { width: '100%' },
});
