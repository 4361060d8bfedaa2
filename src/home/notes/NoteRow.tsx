/*
 * Shows one note as a row with its text, its time and a menu. The row itself keeps only whether it
 * is unfolded and the state of its menu; editing and deleting are handed to the parent.
 */
import Ellipsis from 'lucide-react-native/icons/ellipsis';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { isBeingCreated } from '@/core/api/createIdempotently';
import type { Note } from '@/records/notes';
import { quoteText } from '@/text/quoteText';
import { cutText } from '@/ui/format/cutText';
import { formatDate } from '@/ui/format/formatDate';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { CardSubject } from '@/ui/kit/CardSubject';
import { IconButton } from '@/ui/kit/IconButton';
import { ContextMenu } from '@/ui/sheets/ContextMenu';
import { useContextMenu } from '@/ui/sheets/useContextMenu';
import { Spacing } from '@/ui/tokens';
import { useToday } from '@/ui/useNow';

/** More than fits into three lines. A folded note is cut to it, because Android measures the whole text. */
const FOLDED_MAX = 400;

/**
 * Both callbacks get the whole note and not just its id, because an edit starts from the note's
 * text.
 */
type Props = {
  note: Note;
  onEdit: (note: Note) => void;
  onDelete: (note: Note) => void;
};

/** One note. A press unfolds a long one. */
export function NoteRow({ note, onEdit, onDelete }: Props) {
  const { text, created_at } = note;
  const [isExpanded, setIsExpanded] = useState(false);
  // Two limits fold a note: the text is cut here and then held to three lines. Unfolding lifts
  // both. The accessibility label uses the same value, so a screen reader also gets the cut text
  // until the note is unfolded.
  const shown = isExpanded ? text : cutText(text, FOLDED_MAX);
  const today = useToday();
  const { menuRef, openMenu, closeMenu, menuProps } = useContextMenu();
  // Builds a handler for a menu item. The menu starts to close before the action runs, and
  // NotesSection counts its delay for focusing the field from that action.
  const thenClose = (act: (note: Note) => void) => () => {
    closeMenu();
    act(note);
  };
  // A note that is still being created has no menu, so it can't be edited or deleted yet. The view
  // around the button needs collapsable={false}: Android may otherwise flatten it away and leave
  // menuRef without a native view.
  return (
    <View style={styles.row}>
      <AppPress
        accessibilityLabel={`Заметка: ${shown}, ${formatDate(created_at, 'moment', today)}`}
        aria-expanded={isExpanded}
        onPress={() => setIsExpanded(!isExpanded)}
        style={styles.texts}
      >
        <AppText numberOfLines={isExpanded ? undefined : 3} style={styles.text}>
          {shown}
        </AppText>
        <AppText variant="note" tone="sub">
          {formatDate(created_at, 'dd.MM HH:mm', today)}
        </AppText>
      </AppPress>
      {!isBeingCreated(note) && (
        <View ref={menuRef} collapsable={false}>
          <CardSubject value={quoteText(text)}>
            <IconButton
              icon={Ellipsis}
              size="sm"
              tone="sub"
              label="Меню заметки"
              haptic="none"
              onPress={() =>
                openMenu([
                  { label: 'Редактировать', onPress: thenClose(onEdit) },
                  { label: 'Удалить', onPress: thenClose(onDelete), destructive: true },
                ])
              }
            />
          </CardSubject>
        </View>
      )}
      <ContextMenu {...menuProps} />
    </View>
  );
}

/**
 * The texts take all the width that the menu button leaves, and their vertical padding lies inside
 * the pressable area.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'flex-start', paddingLeft: Spacing.lg },
  texts: { flex: 1, gap: Spacing.xs, paddingVertical: Spacing.md },
  text: { lineHeight: 20 },
});
