/*
 * Puts the note field and the latest notes on the home screen. What is typed goes through
 * sanitizeText into the field's store and comes back from there as the input's value, so this
 * component holds no text of its own. The menu of a row either loads its note into the same field
 * or, once confirmed, deletes it and makes the field forget it.
 */
import { useQueryClient } from '@tanstack/react-query';
import { type ComponentRef, useEffect, useRef, useState } from 'react';
import { StyleSheet, type TextInput, View } from 'react-native';
import Animated, { useAnimatedStyle, withSpring } from 'react-native-reanimated';
import { useStore } from 'zustand';
import { tellError } from '@/core/errors/tellError';
import { accountDraftStore } from '@/drafts/draftStore';
import { hapticLight } from '@/platform/haptics';
import type { Note } from '@/records/notes';
import { RECORD_TEXT_MAX } from '@/records/posts/postFields';
import { quoteText } from '@/text/quoteText';
import { sanitizeText } from '@/ui/format/sanitizeText';
import { AppCard } from '@/ui/kit/AppCard';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppInput } from '@/ui/kit/AppInput';
import { AppLink } from '@/ui/kit/AppLink';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { RazudeMonogram } from '@/ui/RazudeMonogram';
import { FADE_OUT_MS } from '@/ui/sheets/ContextMenu';
import { Spacing } from '@/ui/tokens';
import { useConfirm } from '@/ui/useConfirm';
import { homeStyles } from '../homeStyles';
import { createNoteField } from './createNoteField';
import { NoteRow } from './NoteRow';
import { deleteNote, useNotesList } from './notes';

/**
 * The list is cut only when drawn, in the order that useNotesList gives.
 */
const SHOWN = 10;

/** A field to jot something down, and the latest notes. */
export function NotesSection() {
  const client = useQueryClient();
  // One field serves the component for as long as it is mounted. Creating it anew would drop the
  // drafts put aside and lose sight of saves under way.
  const [field] = useState(() => createNoteField(accountDraftStore('notes'), client));
  // `void` keeps the promise from being returned, which React would take for a cleanup function.
  useEffect(() => void field.restore(), [field]);
  const { notes } = useNotesList();
  const askFirst = useConfirm();
  const input = useRef<ComponentRef<typeof TextInput>>(null);
  // A noteId means that a stored note is being edited: it changes the placeholder and brings up
  // the cancel link.
  const { text, noteId } = useStore(field.store, ({ draft }) => draft);
  // Read by a selector of its own, because one that built a new object from both values would
  // count as changed at each update of the store.
  const waiting = useStore(field.store, (state) => state.waiting);

  function edit(note: Note) {
    // The note is loaded first, so its text is in the field when the focus arrives. If the section
    // is gone by then, the ref is null and nothing happens.
    field.edit(note);
    // The menu's window still holds the focus.
    setTimeout(() => input.current?.focus(), 2 * FADE_OUT_MS);
  }

  const askToDelete = (note: Note) =>
    askFirst({ title: 'Удалить заметку?', yes: 'Удалить', isDestructive: true }, () => {
      hapticLight();
      // The field forgets the note only after the deletion has succeeded, so a failure leaves
      // unsaved text of that note in place. The error handler is the second argument of `then`, so
      // it reports a failed deletion and not an error thrown by `forget`.
      deleteNote(client, note).then(
        () => field.forget(note.id),
        (error) => tellError(error, 'Заметка не удалена'),
      );
    });

  // The tile is ready by the same trimming that `save` uses, so spaces alone can't be saved.
  // `leave` and `cancel` can be passed without a wrapper because they don't use `this`. Of the
  // waiting texts, the one named last returns first.
  return (
    <>
      <SectionLabel>Заметки</SectionLabel>
      <AppCard style={[homeStyles.card, styles.card]}>
        <AppInput
          ref={input}
          nested
          multiline
          autoCapitalize="sentences"
          autoCorrect
          accessibilityLabel="Текст заметки"
          placeholder={noteId ? 'Редактирование...' : 'Записать мысль...'}
          value={text}
          maxLength={RECORD_TEXT_MAX}
          onChangeText={(typed) => field.write(sanitizeText(typed))}
          onBlur={field.leave}
          style={styles.field}
        />
        <View style={styles.foot}>
          {noteId && (
            <AppLink
              title="Отмена"
              tone="sub"
              accessibilityLabel="Отмена редактирования"
              onPress={field.cancel}
            />
          )}
          <SaveTile isReady={text.trim() !== ''} onPress={() => void field.save()} />
        </View>
        {waiting.length > 0 && (
          <AppText variant="note" tone="sub">
            {`Не сохранено, вернётся в поле после этой заметки: ${waiting.map((each) => quoteText(each.text)).join(', ')}`}
          </AppText>
        )}
      </AppCard>
      {notes.length > 0 && (
        <AppGroup>
          {notes.slice(0, SHOWN).map((note) => (
            <NoteRow key={note.id} note={note} onEdit={edit} onDelete={askToDelete} />
          ))}
        </AppGroup>
      )}
    </>
  );
}

/** The app's sign lights up once there is something to save. */
function SaveTile({ isReady, onPress }: { isReady: boolean; onPress: () => void }) {
  // Opacity and scale use the same spring settings. A spring starts from the current value, so a
  // quick change of isReady doesn't make the sign jump.
  const look = useAnimatedStyle(() => ({
    opacity: withSpring(isReady ? 1 : 0.15, { damping: 20, stiffness: 100, mass: 1 }),
    transform: [{ scale: withSpring(isReady ? 1 : 0.9, { damping: 20, stiffness: 100, mass: 1 }) }],
  }));
  return (
    <AppPress
      disabled={!isReady}
      ownLook
      haptic="none"
      accessibilityLabel="Сохранить заметку"
      onPress={onPress}
      style={styles.save}
    >
      {isReady && (
        <AppText variant="action" tone="accent">
          Сохранить
        </AppText>
      )}
      <Animated.View style={[styles.tile, look]}>
        <RazudeMonogram size={16} />
      </Animated.View>
    </AppPress>
  );
}

/**
 * The field grows with its text from 88 to 240 and then scrolls. The automatic left margin keeps
 * the save button on the right whether or not the cancel link is shown.
 */
const styles = StyleSheet.create({
  card: { gap: Spacing.sm, padding: Spacing.md },
  field: { minHeight: 88, maxHeight: 240, textAlignVertical: 'top' },
  foot: { flexDirection: 'row', alignItems: 'center' },
  save: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm, marginLeft: 'auto' },
  tile: {
    width: 32,
    height: 32,
    borderRadius: 8,
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,0.12)',
    backgroundColor: '#1C1C2E',
    alignItems: 'center',
    justifyContent: 'center',
  },
});
