/*
 * Asks in a sheet whether to delete a comment and, where a ban is possible, for how long to ban
 * its author. DeleteCommentSheet keeps track of which question is open and gives each a fresh
 * Question, which holds the chosen term and the state of sending. Without a term the sheet closes
 * at once and the deletion runs on; with one it waits for a second confirmation and for the
 * result, and stays open if that fails.
 */
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { normalizeGroupId } from '@/core/community/communityIds';
import { BanOffer } from '@/guard/data/BanOffer';
import { OptionalBanTermChips } from '@/guard/data/BanTermChips';
import { useCurrentBan } from '@/guard/data/bans';
import { confirmBan, termLabel } from '@/guard/data/banTerms';
import type { BanTerm } from '@/records/settings/guard';
import { getVisibleText } from '@/text/parseContentText';
import { Labelled } from '@/ui/form/Labelled';
import { cutText } from '@/ui/format/cutText';
import { AppButton } from '@/ui/kit/AppButton';
import { AppText } from '@/ui/kit/AppText';
import { ValueSheet } from '@/ui/sheets/ValueSheet';
import { Spacing } from '@/ui/tokens';
import { getAuthorInfo, NO_AUTHORS } from '@/vk/authors';
import { NO_NAME, type ShownComment } from '../card/ShownComment';
import { useDeleteComment } from './useDeleteComment';

export type CommentToDelete = {
  comment: ShownComment;
  postId: number;
  /** The community on whose wall it stands, as the settings name it. */
  groupId: string;
  /** The id of the wall's owner, if it is known. */
  ownerId?: number;
  /** Deletes it without a ban. */
  send: () => Promise<unknown>;
};

type Props = {
  target: CommentToDelete | undefined;
  /** Gets the comment that was asked about: the sheet may show a later question by then. */
  onClose: (target: CommentToDelete) => void;
};

/** Asks before a comment is deleted, and whether its author is to be banned with it. */
export function DeleteCommentSheet({ target, onClose }: Props) {
  // The count is the key of Question, so a new target resets the chosen term and the sending
  // flags. Closing sets no new count, which leaves the content alone while the sheet goes away.
  // Targets are compared by identity: a new object for the same comment is a new question.
  const [opening, setOpening] = useState({ target, count: 0 });
  if (target && target !== opening.target) setOpening({ target, count: opening.count + 1 });
  return (
    <ValueSheet value={target} onClose={() => target && onClose(target)}>
      {(shown) => <Question key={opening.count} target={shown} onClose={() => onClose(shown)} />}
    </ValueSheet>
  );
}

const QUOTED = 80;

type QuestionProps = { target: CommentToDelete; onClose: () => void };

function Question({ target, onClose }: QuestionProps) {
  const { comment, postId, groupId, ownerId, send } = target;
  const { id, author, text } = comment;
  // The placeholder "?" would say nothing in the question, so a name is made from the id instead.
  // The ban request gets this name too.
  const name = author.name === NO_NAME ? getAuthorInfo(author.id, NO_AUTHORS).name : author.name;
  const gid = normalizeGroupId(groupId);
  const wall = ownerId ?? groupId;
  // A community can't be banned on its own wall. With no known owner and the gid 5, the wall's
  // owner is taken as -5, so an author -5 gets no ban choice.
  const canBan = author.id !== (ownerId ?? -Number(gid));
  const { data: ban } = useCurrentBan(gid, canBan ? author.id : undefined);
  const { deleteOnly, deleteAndBan } = useDeleteComment();
  // Null means no ban. A choice counts only while `ban` is null; while it is undefined, as before
  // the data has loaded, the button just deletes.
  const [chosen, setChosen] = useState<BanTerm | null>(null);
  const [isBusy, setIsBusy] = useState(false);
  // A ref, because a second press can come before a state change has been rendered.
  const isSent = useRef(false);
  // Another administrator may have banned the author meanwhile.
  const term = ban === null ? chosen : null;

  async function submit() {
    // The sheet can still be pressed while it slides away.
    if (isSent.current) return;
    isSent.current = true;
    // The flag stays set on this path: the sheet is closed before the deletion starts, and a late
    // press must not send it again.
    if (!term) {
      onClose();
      await deleteOnly(wall, id, send);
      return;
    }
    if (await confirmBan(term)) {
      setIsBusy(true);
      const banned = { gid, commentId: id, postId, fromId: author.id, fromName: name, text };
      // Success closes the sheet with the flag still set. Otherwise the button is freed for
      // another try.
      if (await deleteAndBan(wall, banned, term)) return onClose();
      setIsBusy(false);
    }
    // Reached when the ban was not confirmed or the request failed.
    isSent.current = false;
  }

  // Text of exactly 80 characters is shown whole; from 81 on it is cut and gets an ellipsis.
  const quote = getVisibleText(text, QUOTED * 2).trim();
  return (
    <View style={styles.question}>
      <AppText variant="heading" accessibilityRole="header">
        Удалить комментарий?
      </AppText>
      <View>
        <AppText weight="medium">{name}</AppText>
        {quote !== '' && (
          <AppText tone="sub" numberOfLines={2}>
            {quote.length > QUOTED ? `${cutText(quote, QUOTED)}…` : quote}
          </AppText>
        )}
      </View>
      {canBan && (
        <Labelled label="Заблокировать автора">
          <BanOffer gid={gid} ownerId={author.id}>
            <OptionalBanTermChips value={chosen} onChange={setChosen} disabled={isBusy} />
          </BanOffer>
        </Labelled>
      )}
      <AppButton
        title={term ? `Удалить и заблокировать ${termLabel(term)}` : 'Удалить'}
        variant="danger"
        loading={isBusy}
        onPress={() => void submit()}
      />
      <AppButton title="Отмена" variant="secondary" disabled={isBusy} onPress={onClose} />
    </View>
  );
}

const styles = StyleSheet.create({
  question: { gap: Spacing.lg },
});
