/*
 * Puts the parts for writing a post on one screen, with sample data. A single draft text runs
 * through the editor, the template button and the preview, so all three work on the same content.
 * The group picker is opened through a ref, while the conflict sheet follows local state, with a
 * timer in place of a real save. `Blocks` must stay inside `ActiveGroupProvider`, as the preview
 * asks for the active group.
 */
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ActiveGroupProvider, useActiveGroup } from '@/core/community/activeGroup';
import { useSettings } from '@/core/settings/settings';
import { toast } from '@/core/toast';
import { GarageConflictSheet } from '@/editor/GarageConflictSheet';
import type { PostAttachment } from '@/records/posts/postFields';
import { StageRoot } from '@/testing/StageRoot';
import { AppButton } from '@/ui/kit/AppButton';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import type { BottomSheetHandle } from '@/ui/sheets/AppBottomSheet';
import { Spacing } from '@/ui/tokens';
import { EditorFrame } from './frame/EditorFrame';
import { GroupPickerSheet } from './group/GroupPickerSheet';
import { confirmAdminSignature } from './options/confirmAdminSignature';
import { PostPreviewModal } from './preview/PostPreviewModal';
import type { DraftText } from './textEditor/createDraftText';
import { DraftEditor } from './textEditor/DraftEditor';
import { useDraftTextValue } from './textEditor/useDraftTextValue';
import { useGarageDraftText } from './textEditor/useGarageDraftText';

/**
 * Holds varied material on purpose: double spaces, straight quotes, no space after "!", an emoji
 * joined from several code points, a list, a VK mention and a link with a query.
 */
const sample = `ЯРМАРКА  "Осенний двор" - уже в субботу!Приходите с семьёй 👨‍👩‍👧

Что будет:
- мёд и варенье
- мастер-класс по глине
- чай из самовара

Подробности: [club1|Двор на Садовой], запись на https://example.test/yarmarka?from=vk`;

/**
 * Six pictures, numbered from 1: index 0 gives "town-1-600x400.svg", index 5 "town-6-600x400.svg".
 */
const photos: PostAttachment[] = Array.from({ length: 6 }, (_, index) => ({
  type: 'photo',
  url: `/uploads/drawn/town-${index + 1}-600x400.svg`,
}));

/** What the composer and the editor of a saved post share: `npm run shot -- src/post/Writing.stage.tsx`. */
export const App = () => (
  <StageRoot>
    <ActiveGroupProvider>
      <Blocks />
    </ActiveGroupProvider>
  </StageRoot>
);

function Blocks() {
  // Undefined until the settings have loaded; the editor gets null for the group until then.
  const { data: settings } = useSettings();
  const text = useGarageDraftText(sample);
  // A draft of its own, so that edits of the first one don't show up in the read-only editor.
  const readOnly = useGarageDraftText('Этот пост уже вышел: его можно прочитать и скопировать.');
  return (
    <EditorFrame title="Пост" onBack={() => {}}>
      <DraftEditor text={text} groupId={settings?.active_group_id ?? null} />
      <AppButton
        title="Текст из шаблона"
        variant="secondary"
        onPress={() => text.edit('Текст шаблона')}
      />
      <Preview text={text} />
      <Choices />
      <SectionLabel>Только чтение</SectionLabel>
      <DraftEditor text={readOnly} groupId={null} editable={false} />
    </EditorFrame>
  );
}

/**
 * `OpenPreview` is mounted only while open, so its hooks, the one that reads the draft's value
 * among them, don't run for a closed preview.
 */
function Preview({ text }: { text: DraftText }) {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <AppButton title="Предпросмотр новости" variant="secondary" onPress={() => setIsOpen(true)} />
      {isOpen && <OpenPreview text={text} onClose={() => setIsOpen(false)} />}
    </>
  );
}

function OpenPreview({ text, onClose }: { text: DraftText; onClose: () => void }) {
  // There may be no active group; the preview then gets an undefined name.
  const { activeGroup } = useActiveGroup();
  return (
    <PostPreviewModal
      visible
      onClose={onClose}
      text={useDraftTextValue(text)}
      attachments={photos}
      groupName={activeGroup?.display_name}
      scheduledAt="2026-05-05T06:30:00Z"
      sourceUrl="https://example.test/news"
    />
  );
}

function Choices() {
  const picker = useRef<BottomSheetHandle>(null);
  // The title of the conflict sheet; null means that there is no conflict to show.
  const [conflict, setConflict] = useState<string | null>(null);
  const [isBusy, setIsBusy] = useState(false);

  // Plays a save that meets a second conflict: busy for 1.5 seconds, then a new title. The title
  // is never set to null here, so only viewing or cancelling ends the conflict.
  function keep() {
    setIsBusy(true);
    setTimeout(() => {
      setIsBusy(false);
      setConflict('Запись снова изменили: Мария Ветрова, минуту назад');
    }, 1500);
  }

  return (
    <View style={styles.column}>
      <AppButton title="Сменить группу" onPress={() => picker.current?.present()} />
      <GroupPickerSheet ref={picker} />
      <AppButton
        title="Подпись"
        variant="secondary"
        onPress={() => confirmAdminSignature(() => toast.success('Подпись включена'))}
      />
      <AppButton
        title="Конфликт"
        variant="secondary"
        onPress={() => setConflict('Запись только что изменили')}
      />
      <GarageConflictSheet
        title={conflict}
        busy={isBusy}
        onKeep={keep}
        onView={() => setConflict(null)}
        onCancel={() => {
          setConflict(null);
          toast.info('Отменено');
        }}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: Spacing.md },
});
