import type { RefObject } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { useGarageApi } from '@/garage/data/api/useGarageApi';
import { MediaEditor, type MediaEditorHandle } from '@/post/media/MediaEditor';
import type { PostAttachment } from '@/records/posts/postFields';
import { LongField } from '@/ui/form/LongField';
import { CheckRow } from '@/ui/kit/CheckRow';
import { Spacing } from '@/ui/tokens';
import type { Composer } from '../draft/createComposer';

const NONE: PostAttachment[] = [];

type Props = { composer: Composer; media: RefObject<MediaEditorHandle | null> };

/** The community's own first comment, added when the post is published. Then comments are closed. */
export function OwnComment({ composer, media }: Props) {
  const { store, changeOptions } = composer;
  const api = useGarageApi();
  const id = useStore(store, (state) => state.id);
  const isSaving = useStore(store, ({ task }) => task === 'saving');
  const { autoCommentEnabled, auto_comment_text, auto_comment_attachments } = useStore(
    store,
    ({ draft }) => draft.editorOptions,
  );
  return (
    <>
      <CheckRow
        label="Комментарий и закрыть"
        checked={autoCommentEnabled}
        showSeparator={!autoCommentEnabled}
        onToggle={() => changeOptions({ autoCommentEnabled: !autoCommentEnabled })}
      />
      {autoCommentEnabled && (
        <View style={styles.comment}>
          <LongField
            label="Комментарий"
            value={auto_comment_text ?? ''}
            onChangeText={(typed) => changeOptions({ auto_comment_text: typed })}
            placeholder="Текст комментария от группы…"
            max={2048}
            multiline
          />
          <MediaEditor
            api={api}
            ref={media}
            key={`comment ${id}`}
            draft={composer.commentMedia}
            attachments={auto_comment_attachments ?? NONE}
            onChange={(attachments) => changeOptions({ auto_comment_attachments: attachments })}
            onUploadingChange={(isUploading) => composer.setUploading('commentMedia', isUploading)}
            disabled={isSaving}
            shows={(button) => button === 'video'}
            max={1}
          />
        </View>
      )}
    </>
  );
}

const styles = StyleSheet.create({ comment: { gap: Spacing.sm, paddingBottom: Spacing.md } });
