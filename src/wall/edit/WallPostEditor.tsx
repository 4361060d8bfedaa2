/*
 * Shows the form for changing a post that is on a wall and sends the result to VK. The outer
 * component obtains a kept form and mounts the inner one only when it exists, so the inner one can
 * read the form's store at once. The controls write their part into that store through `change`,
 * and `save` builds the edit from it. The store also holds the post as it was when the user began,
 * which a save compares with the post on the wall. While `isSaving` is set, the controls are
 * locked.
 */
import { useQueryClient } from '@tanstack/react-query';
import { isCancel } from 'axios';
import Check from 'lucide-react-native/icons/check';
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { isSame } from '@/core/isSame';
import type { VkProxyClient } from '@/core/service/vkProxy';
import { toast } from '@/core/toast';
import { EditorFrame } from '@/post/frame/EditorFrame';
import { MediaEditor, type MediaEditorHandle } from '@/post/media/MediaEditor';
import { MAX_ATTACHMENTS } from '@/post/media/mediaState';
import { isUnfinished } from '@/post/media/unfinishedMedia';
import { PostSwitch } from '@/post/options/PostSwitch';
import { DraftEditor } from '@/post/text/DraftEditor';
import { useGarageDraftText } from '@/post/text/useGarageDraftText';
import type { KeptForm } from '@/post/unsaved/createKeptForm';
import { tellGone } from '@/post/unsaved/tellGone';
import { useKeptForm } from '@/post/unsaved/useKeptForm';
import { useLeaveForm } from '@/post/unsaved/useLeaveForm';
import { askWhether } from '@/ui/askWhether';
import { HelpBeacon } from '@/ui/help/HelpBeacon';
import { AppInput } from '@/ui/kit/AppInput';
import { AppText } from '@/ui/kit/AppText';
import { CheckRow } from '@/ui/kit/CheckRow';
import { ChipChoice } from '@/ui/kit/ChipChoice';
import { IconButton } from '@/ui/kit/IconButton';
import { sanitizeText } from '@/ui/text/sanitizeText';
import { Spacing } from '@/ui/tokens';
import { useMounted } from '@/ui/useMounted';
import { buildWallEditAttachments } from '@/vk/wallAttachments';
import { postKey } from '@/vk/wallPost';
import { wallPhotoApi } from '@/wall/edit/wallPhotoApi';
import type { CommunityPost } from '../data/communityPost';
import { POST_GONE_TEXT } from '../data/postWrites';
import { showPost } from '../data/useChangePost';
import { findPost } from '../data/wallPosts';
import { keepRenewal } from '../pinned/keepRenewal';
import { editableAttachments } from './editableAttachments';
import { editedPartOf, editWallPost, isAsSent, withoutKey } from './editWallPost';
import { WALL_POST_TOPICS } from './wallPostTopics';

type Props = { post: CommunityPost; vk: VkProxyClient; onClose: () => void };

const flag = (isOn: boolean) => (isOn ? 1 : 0);

/** Edits a post that is on its wall already. */
export function WallPostEditor(props: Props) {
  const { post } = props;
  const form = useKeptForm('wall_post', postKey(post), () => startOf(post), {
    keepsAll: true,
    // Compares what a save of the kept fields would send with what a save of the untouched post
    // would send. The kept fields are laid over a fresh start, so one that is missing counts as
    // unchanged. Without fields, or while media is unfinished, the input doesn't count as saved.
    isSaved: async ({ fields, media }) =>
      fields &&
      !isUnfinished(media) &&
      isSame(sentPartOf({ ...startOf(post), ...fields }), sentPartOf(startOf(post))),
  });
  return form ? <Editor {...props} form={form} /> : null;
}

type EditorProps = Props & { form: KeptForm<ReturnType<typeof startOf>> };

function Editor({ vk, onClose, form }: EditorProps) {
  const cache = useQueryClient();
  const media = useRef<MediaEditorHandle>(null);
  const isOpen = useMounted();
  // A community's wall has a negative owner id, so -123 becomes group 123 here. The state
  // initializer runs once, which keeps the same object for `MediaEditor` across renders.
  const [photos] = useState(() => wallPhotoApi(vk, -form.start.post.owner_id));
  const { change } = form;
  const fields = useStore(form.store);
  const { post } = fields;
  const text = useGarageDraftText(fields.text, (typed) => change({ text: typed }));
  const [isUploading, setIsUploading] = useState(false);
  const [isSaving, setIsSaving] = useState(false);

  const leave = useLeaveForm(form, onClose, { isSaving, isUploading });

  // Both questions and the fresh lookup come before the write, so a refusal leaves the wall as it
  // is. The typed input stays in the form on each path except a successful edit, the only one here
  // that ends the form.
  async function save() {
    // Runs before the lock, so the media can still be changed if this says no. A missing handle
    // gives undefined and stops the save too.
    if (!(await media.current?.confirmComplete())) return;
    setIsSaving(true);
    try {
      const references = fields.attachments.map(({ vk_ref }) => vk_ref ?? '');
      const attachments = buildWallEditAttachments(post.attachments, references);
      // An undefined list means that the edit names no attachments. That matters only if the post
      // has some: with two on the post the user is asked, with none the save goes on.
      const isRisky = post.attachments.length > 0 && attachments.attachments === undefined;
      if (isRisky && !(await askWhether(RISK_ATTACHMENTS))) return;
      // Fetched after the question above, as the user may take long to answer and the comparison
      // below needs the current post.
      const now = await findPost(vk, post);
      if (!now) {
        // The post is no longer found, so the cache is told first, and then the typed text is
        // handed on with the message.
        await showPost(cache, post, undefined);
        return await tellGone(POST_GONE_TEXT, text.read());
      }
      const source = fields.source.trim();
      // Spreading '' or false adds no key. An empty source and topic 0 are therefore left out
      // instead of being sent as empty values.
      const edit = {
        message: text.read(),
        ...attachments,
        close_comments: flag(fields.isClosed),
        signed: flag(fields.isSigned),
        mark_as_ads: flag(fields.isAd),
        ...(source && { copyright: source }),
        ...(fields.topic > 0 && { topic_id: fields.topic }),
      } as const;
      // An earlier save may have arrived without the app seeing its end.
      const isOthers = !isSame(editedPartOf(now), editedPartOf(post)) && !isAsSent(now, post, edit);
      // Changes on the wall that touch none of the edited parts raise no question. Returning here
      // still passes through `finally`, which unlocks the form.
      if (isOthers && !(await askWhether(REPLACE))) return;
      const edited = await editWallPost(cache, vk, post, edit);
      // Reached only if `editWallPost` didn't throw. After an error the form is not ended, so the
      // user can try again with the same input.
      void form.end();
      // The user may have left during the requests; closing then would act on a screen that is
      // already gone.
      if (isOpen.current) onClose();
      // `editWallPost` returns undefined when the edit went through but the new version couldn't
      // be fetched, so the post from the form stands in.
      toast.success(await keepRenewal(post, edited ?? post, 'Запись обновлена'));
    } catch (error) {
      // A cancelled request is no failure to tell the user about.
      if (!isCancel(error)) toast.error(extractErrorMessage(error));
    } finally {
      setIsSaving(false);
    }
  }

  // Attachments that this editor can't change still take up places. If the limit is 10 and one of
  // three attachments is not editable, `MediaEditor` may hold 9.
  const others = post.attachments.length - editableAttachments(post.attachments).length;
  return (
    <EditorFrame
      title="Редактирование"
      groupId={post.group_id}
      onBack={leave}
      tools={
        <IconButton
          icon={Check}
          label="Сохранить"
          tone="accent"
          busy={isSaving}
          disabled={isSaving || isUploading}
          onPress={() => void save()}
        />
      }
    >
      <DraftEditor
        text={text}
        groupId={post.group_id}
        placeholder="Текст записи..."
        editable={!isSaving}
      />
      <MediaEditor
        ref={media}
        api={photos}
        keeping={form.media}
        attachments={fields.attachments}
        max={MAX_ATTACHMENTS - others}
        shows={(button) => button === 'photo'}
        disabled={isSaving}
        onChange={(attachments) => change({ attachments })}
        onUploadingChange={setIsUploading}
      />
      <View>
        <PostSwitch
          option="closeComments"
          isOn={fields.isClosed}
          disabled={isSaving}
          onChange={(isClosed) => change({ isClosed })}
        />
        <PostSwitch
          option="signed"
          isOn={fields.isSigned}
          disabled={isSaving}
          onChange={(isSigned) => change({ isSigned })}
        />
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
        {/* No switch: VK keeps the source of a post that is saved without one. */}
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

/**
 * Serves as the form's first state and as the yardstick for `isSaved`, so both read the post in
 * the same way. The topic starts at 0, which means none was chosen here, whatever the post has; a
 * save then leaves it out.
 */
const startOf = (post: CommunityPost) => {
  // Taken from the same function that `save` uses to detect changes on the wall, so that a switch
  // can't be read in two ways.
  const { isClosed, isSigned, isAd } = editedPartOf(post);
  return {
    /** As the user saw it when he began. */
    post,
    text: post.text,
    attachments: editableAttachments(post.attachments),
    isClosed,
    isSigned,
    isAd,
    source: post.copyright?.link ?? '',
    topic: 0,
  };
};

/** What a save makes of the post; VK gives its attachments another key from time to time. */
const sentPartOf = ({ post: _, attachments, ...fields }: ReturnType<typeof startOf>) => ({
  ...fields,
  media: attachments.map(({ vk_ref }) => withoutKey(vk_ref ?? '')),
});

const REPLACE = {
  title: 'Запись уже изменили',
  message: 'Пока вы её правили, она изменилась во ВКонтакте. Заменить её вашим вариантом?',
  yes: 'Заменить',
  isDestructive: true,
};

const RISK_ATTACHMENTS = {
  title: 'Вложения могут пропасть',
  message:
    'В записи есть вложения, которые Razude не может передать ВКонтакте заново. Останутся ли они после правки, неизвестно. Надёжнее исправить запись в самом ВКонтакте.',
  yes: 'Всё равно сохранить',
  isDestructive: true,
};

const styles = StyleSheet.create({
  group: { gap: Spacing.sm },
  caption: { flexDirection: 'row', alignItems: 'center' },
});
