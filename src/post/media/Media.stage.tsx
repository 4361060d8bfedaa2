import { useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { readDrafts, storeDraft } from '@/drafts/draftStore';
import type { MediaDraft, UnfinishedMedia } from '@/drafts/media/unfinishedMedia';
import { createGarageApi } from '@/garage/data/api/createGarageApi';
import type { PostAttachment } from '@/records/posts/postFields';
import { StageRoot } from '@/testing/StageRoot';
import { AppButton } from '@/ui/kit/AppButton';
import { AppText } from '@/ui/kit/AppText';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { MediaEditor, type MediaEditorHandle } from './MediaEditor';

/** The attachments of a draft, and one of every kind: `npm run shot -- src/post/media/Media.stage.tsx`. */
export const App = () => (
  <StageRoot>
    <Editors />
  </StageRoot>
);

const ofEveryKind: PostAttachment[] = [
  { type: 'photo', url: '/pictures/none.jpg' },
  { type: 'video', url: '/uploads/a.mp4', title: 'Как мы печём хлеб на закваске', duration: 40 },
  { type: 'video', url: '/uploads/b.mp4', is_short_video: true },
  { type: 'doc', url: '/uploads/c.pdf', title: 'Прайс на осень.pdf', ext: 'pdf' },
  { type: 'link', url: 'https://example.com' },
  { type: 'poll', vk_ref: 'poll-1_2', title: 'Какой хлеб вы берёте чаще?', answers_count: 4 },
  { type: 'market', vk_ref: 'market-1_3', title: 'Каравай — 450 ₽' },
];

const api = createGarageApi();
const TOWN = '1';

// What is unfinished outlives a reload here too.
const place = { key: 'stage', isCurrent: () => true };
const noMedia: UnfinishedMedia = { uploads: [] };
type Work = { id: string; media: MediaDraft };

function keeping(left: UnfinishedMedia): MediaDraft {
  return {
    read: () => left,
    save: (media) => void storeDraft(place, { id: 'stage', media }),
    flush: async () => {},
  };
}

function Editors() {
  const { colors } = useAppTheme();
  const editor = useRef<MediaEditorHandle>(null);
  const [attachments, setAttachments] = useState<PostAttachment[]>([]);
  const [others, setOthers] = useState(ofEveryKind);
  const [isUploading, setIsUploading] = useState(false);
  const [isSaved, setIsSaved] = useState(false);

  const [work, setWork] = useState<Work>({ id: '', media: keeping(noMedia) });
  useEffect(() => {
    void readDrafts(place).then(([left]) => {
      if (left) setWork({ id: left.id, media: keeping(left.media) });
    });
  }, []);

  async function save() {
    if (await editor.current?.confirmComplete()) setIsSaved(true);
  }

  return (
    <ScrollView
      keyboardShouldPersistTaps="handled"
      style={{ backgroundColor: colors.bg }}
      contentContainerStyle={styles.page}
    >
      <View testID="draft" style={styles.section}>
        <MediaEditor
          api={api}
          ref={editor}
          key={work.id}
          draft={work.media}
          attachments={attachments}
          onChange={setAttachments}
          onUploadingChange={setIsUploading}
          community={{ groupId: TOWN, api }}
        />
        <AppButton title="Сохранить" loading={isUploading} onPress={save} />
        <AppText tone="sub">
          {`${isSaved ? 'Сохранено' : 'В посте'}: ${attachments.length}`}
        </AppText>
      </View>
      <SectionLabel>Всякие вложения</SectionLabel>
      <View style={styles.section}>
        <MediaEditor api={api} attachments={others} onChange={setOthers} shows={() => false} />
      </View>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  page: { paddingVertical: Spacing.lg },
  section: { gap: Spacing.md, paddingHorizontal: Spacing.lg },
});
