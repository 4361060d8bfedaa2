import { useQuery } from '@tanstack/react-query';
import Check from 'lucide-react-native/icons/check';
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { EditorActions } from '@/post/frame/EditorActions';
import { EditorFrame } from '@/post/frame/EditorFrame';
import { EditorPlaceholder } from '@/post/frame/EditorPlaceholder';
import { MediaEditor, type MediaEditorHandle } from '@/post/media/MediaEditor';
import { MAX_ATTACHMENTS } from '@/post/media/mediaState';
import { OtherAttachments } from '@/post/published/OtherAttachments';
import { DraftEditor } from '@/post/textEditor/DraftEditor';
import { useGarageDraftText } from '@/post/textEditor/useGarageDraftText';
import { BottomActionButton } from '@/ui/form/BottomActionButton';
import { useLeaveForm } from '@/ui/form/useLeaveForm';
import { sanitizeText } from '@/ui/format/sanitizeText';
import { HelpBeacon } from '@/ui/help/HelpBeacon';
import { ImageViewer } from '@/ui/ImageViewer';
import { AppInput } from '@/ui/kit/AppInput';
import { AppText } from '@/ui/kit/AppText';
import { CheckRow } from '@/ui/kit/CheckRow';
import { ChipChoice } from '@/ui/kit/ChipChoice';
import { Spacing } from '@/ui/tokens';
import { useImageViewer } from '@/ui/useImageViewer';
import { isEditableWallAttachment, isUnknownToWallEdit } from '@/vk/wallAttachments';
import { getPostKey } from '@/vk/wallPost';
import type { CommunityPost } from '../data/communityPost';
import { fetchPostToEdit } from '../pinned/pinnedPost';
import { createWallPhotoApi } from './createWallPhotoApi';
import { useSaveWallPost } from './useSaveWallPost';
import { useWallPostForm, type WallPostForm } from './useWallPostForm';
import { WallSwitches } from './WallSwitches';

type Props = { post: CommunityPost; vk: VkProxyClient; onClose: () => void };

/** Edits a published post. */
export function WallPostEditModal(props: Props) {
  const { post, vk, onClose } = props;
  const asShown = { typed: post, isRenewed: false };
  const { data, error, refetch } = useQuery({
    queryKey: ['vk-typed-post', getPostKey(post)],
    // A deleted post opens too: the save says so, and copies the text.
    queryFn: async ({ client }) => (await fetchPostToEdit(client, vk, post)) ?? asShown,
    enabled: Boolean(post.is_pinned),
    // Loaded once per opening: a refetch would replace what is being written.
    staleTime: Number.POSITIVE_INFINITY,
    gcTime: 0,
    retry: 1,
    meta: { silent: true },
  });
  const opened = post.is_pinned ? data : asShown;
  if (opened) return <OpenedPost {...props} post={opened.typed} isRenewed={opened.isRenewed} />;
  return (
    <EditorPlaceholder
      title={TITLE}
      groupId={post.group_id}
      onBack={onClose}
      error={error}
      onRetry={() => void refetch()}
    />
  );
}

function OpenedPost({ isRenewed, ...props }: Props & { isRenewed?: boolean }) {
  const form = useWallPostForm(props.post, isRenewed);
  return form ? <Editor {...props} form={form} /> : null;
}

const TITLE = 'Редактирование';

type EditorProps = Omit<Props, 'post'> & { form: WallPostForm };

function Editor({ vk, onClose, form }: EditorProps) {
  const media = useRef<MediaEditorHandle>(null);
  const viewer = useImageViewer();
  const [photoApi] = useState(() => createWallPhotoApi(vk, -form.start.post.owner_id));
  const { change } = form;
  const fields = useStore(form.store);
  const { post } = fields;
  const text = useGarageDraftText(fields.text, (typed) => change({ text: typed }));
  const [isUploading, setIsUploading] = useState(false);
  const { save, isSaving } = useSaveWallPost(vk, form, onClose);
  const leave = useLeaveForm(form, onClose, { isSaving, isUploading });

  async function confirmAndSave() {
    if (await media.current?.confirmComplete()) await save();
  }

  // An unconfirmed save may have removed his name already.
  const isRemoved = form.extra.unconfirmed?.sent.isSigned === false;
  const hasSigner = Boolean(form.start.post.signer_id) && !isRemoved;
  const others = post.attachments.filter((each) => !isEditableWallAttachment(each));
  const staying = others.filter((each) => !isUnknownToWallEdit(each));
  const uncertain = others.filter(isUnknownToWallEdit);
  return (
    <EditorFrame
      title={TITLE}
      groupId={post.group_id}
      onBack={leave}
      layers={<ImageViewer {...viewer.shown} />}
      bar={
        <EditorActions>
          <BottomActionButton
            icon={Check}
            label={isUploading ? 'Загрузка…' : 'Сохранить'}
            loading={isSaving}
            disabled={isUploading}
            onPress={() => void confirmAndSave()}
          />
        </EditorActions>
      }
    >
      <DraftEditor
        text={text}
        groupId={post.group_id}
        placeholder="Текст записи..."
        editable={!isSaving}
        mediaEditor={media}
        stepBack={form.stepBack}
        autoFocus
      />
      <MediaEditor
        ref={media}
        api={photoApi}
        draft={form.media}
        attachments={fields.attachments}
        max={MAX_ATTACHMENTS - others.length}
        shows={(button) => button === 'photo'}
        disabled={isSaving}
        onOpenPhotos={viewer.open}
        onChange={(attachments) => change({ attachments })}
        onUploadingChange={setIsUploading}
      />
      {staying.length > 0 && (
        <View style={styles.group}>
          <AppText tone="sub">Останется в посте</AppText>
          <OtherAttachments attachments={staying} />
        </View>
      )}
      {uncertain.length > 0 && (
        <View style={styles.group}>
          <AppText tone="sub">Может пропасть после правки</AppText>
          <OtherAttachments attachments={uncertain} />
        </View>
      )}
      <View>
        <WallSwitches fields={fields} disabled={isSaving} hasSigner={hasSigner} onChange={change} />
        <CheckRow
          label="Пометить как рекламу"
          checked={fields.isAd}
          disabled={isSaving}
          showSeparator={false}
          onToggle={() => change({ isAd: !fields.isAd })}
        />
      </View>
      <View style={styles.group}>
        <View style={styles.caption}>
          <AppText tone="sub">Источник (copyright)</AppText>
          <HelpBeacon topic="post_copyright" />
        </View>
        {/* No switch to turn it off: VK keeps the current source if none is sent. */}
        <AppInput
          value={fields.source}
          onChangeText={(typed) => change({ source: sanitizeText(typed) })}
          editable={!isSaving}
          keyboardType="url"
          placeholder="https://example.com/article"
          accessibilityLabel="Источник"
          returnKeyType="done"
        />
      </View>
      <View style={styles.group}>
        <AppText tone="sub">Тематика</AppText>
        <ChipChoice
          options={WALL_POST_TOPICS}
          chosen={fields.topic}
          disabled={isSaving}
          inOneLine
          onChoose={(topic) => change({ topic })}
        />
      </View>
    </EditorFrame>
  );
}

const styles = StyleSheet.create({
  group: { gap: Spacing.sm },
  caption: { flexDirection: 'row', alignItems: 'center' },
});

/** VK's topic ids; 0 keeps the current topic. */
const WALL_POST_TOPICS = [
  { value: 0, label: 'Без тематики' },
  { value: 1, label: 'Искусство' },
  { value: 7, label: 'IT' },
  { value: 12, label: 'Игры' },
  { value: 16, label: 'Музыка' },
  { value: 19, label: 'Фото' },
  { value: 21, label: 'Наука и техника' },
  { value: 23, label: 'Спорт' },
  { value: 25, label: 'Путешествия' },
  { value: 26, label: 'Кино и ТВ' },
  { value: 32, label: 'Юмор' },
  { value: 43, label: 'Мода' },
];
