import { type Ref, useImperativeHandle, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { resolveUrl } from '@/core/api/mediaAddress';
import { toast } from '@/core/toast';
import { newPollForm } from '@/drafts/media/pollForm';
import { newProductForm } from '@/drafts/media/productForm';
import type { MediaDraft, MediaForms } from '@/drafts/media/unfinishedMedia';
import type { PostAttachment } from '@/records/posts/postFields';
import { AppText } from '@/ui/kit/AppText';
import { showConfirm } from '@/ui/showConfirm';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import type { PostCommunity } from './CommunityApi';
import { CommunityForms } from './CommunityForms';
import { confirmWithoutFailed } from './confirmWithoutFailed';
import type { MediaApi } from './MediaApi';
import { type MediaActions, type MediaButtonKey, MediaButtons } from './MediaButtons';
import { MediaGrid } from './MediaGrid';
import { MediaImageViewer } from './MediaImageViewer';
import { MediaUrlForm } from './MediaUrlForm';
import {
  failedPollForm,
  hasPlaceFor,
  hasUnfinished,
  isUploading,
  MAX_ATTACHMENTS,
  type MediaCard,
  nameOf,
} from './mediaState';
import { progressText } from './outcomeNotice';
import { useMediaPickers } from './useMediaPickers';
import { useMediaUploads } from './useMediaUploads';

export type MediaEditorHandle = {
  /** Leaving would lose an upload that has failed, or an address that was typed and not added. */
  hasUnfinished: () => boolean;
  /** Before saving: takes the typed address along and asks about failed uploads; false to stay. */
  confirmComplete: () => Promise<boolean>;
  pickPhoto: () => void;
};

type Props = {
  api: MediaApi;
  ref?: Ref<MediaEditorHandle>;
  attachments: PostAttachment[];
  onChange: (attachments: PostAttachment[]) => void;
  /** True as long as saving would leave something behind that is on its way. */
  onUploadingChange?: (isUploading: boolean) => void;
  disabled?: boolean;
  /** Where polls and goods are made; without it the post gets none. */
  community?: PostCommunity;
  /** Takes the clipboard's text into the post. */
  onPaste?: () => void;
  /** Leaves buttons out; all are there without it. */
  shows?: (button: MediaButtonKey) => boolean;
  /** How many attachments there can be. */
  max?: number;
  /** With it uploads that the app's end interrupted go on. Give another post another `key`. */
  keeping?: MediaDraft;
};

/** The attachments of a post: shown, added, taken away. */
export function MediaEditor({
  ref,
  api,
  attachments,
  onChange,
  onUploadingChange,
  disabled = false,
  community,
  onPaste,
  shows = () => true,
  max = MAX_ATTACHMENTS,
  keeping,
}: Props) {
  const { state, uploads } = useMediaUploads({
    api,
    attachments,
    disabled,
    community,
    keeping,
    max,
    onChange,
    onUploadingChange,
  });
  const pickers = useMediaPickers(uploads, disabled);
  const [viewed, setViewed] = useState<string>();
  const { address } = state;
  const isUrlFormOpen = address !== undefined;

  /** Polls and goods need the community that they are made in. */
  const write = (forms: () => MediaForms) => () => {
    if (community?.groupId) uploads.dispatch({ type: 'typed', forms: forms() });
    else toast.error('Нет активной группы');
  };
  const actions: MediaActions = {
    url: () => uploads.dispatch({ type: 'typed', forms: { address: '' } }),
    photo: pickers.pickPhoto,
    document: pickers.pickDocument,
    video: pickers.pickVideo,
    poll: community && write(() => ({ poll: failedPollForm(state) ?? newPollForm() })),
    market: community && write(() => ({ product: newProductForm() })),
    clipboard: onPaste,
  };

  useImperativeHandle(ref, () => ({
    hasUnfinished: () => hasUnfinished(uploads.getState()),
    confirmComplete: async () => uploads.addAddress() && confirmWithoutFailed(uploads.getState()),
    pickPhoto: pickers.pickPhoto,
  }));

  async function askToRemove(card: MediaCard) {
    const place = state.cards.indexOf(card) + 1;
    const { title, url } = card.attachment ?? { title: nameOf(card.upload) };
    const isAgreed = await showConfirm({
      title: 'Удалить?',
      message: `Удалить "${title || url || `Вложение ${place}`}"?`,
      yes: 'Удалить',
      isDestructive: true,
    });
    if (!isAgreed) return;
    if (uploads.getState().cards.some(({ id }) => id === card.id)) uploads.remove(card.id);
    else toast.info('Вложение уже изменено или удалено — выберите его заново');
  }

  const isFull = state.cards.length >= max;
  function isDisabled(key: MediaButtonKey) {
    if (key === 'poll' || key === 'market') return !hasPlaceFor(state, key);
    return key !== 'clipboard' && isFull;
  }
  return (
    <View style={styles.editor}>
      {max > 1 && state.cards.length > 0 && <Counter count={state.cards.length} />}
      <MediaGrid
        cards={state.cards}
        disabled={disabled}
        onOpen={(url) => setViewed(resolveUrl(url) ?? url)}
        onRemove={askToRemove}
        onRetry={uploads.retry}
      />
      {!disabled && isUploading(state) && <Progress text={currentProgress(state)} />}
      {!disabled && isUrlFormOpen && <MediaUrlForm uploads={uploads} address={address} />}
      {!disabled && !isUrlFormOpen && !(max === 1 && isFull) && (
        <MediaButtons actions={actions} shows={shows} isDisabled={isDisabled} />
      )}
      {community && <CommunityForms uploads={uploads} state={state} community={community} />}
      <MediaImageViewer url={viewed} onClose={() => setViewed(undefined)} />
    </View>
  );
}

function currentProgress(state: Parameters<typeof progressText>[0]) {
  const pick = state.picks.findLast(({ kind }) => kind === 'photo');
  return pick ? progressText(state, pick) : 'Загрузка...';
}

function Counter({ count }: { count: number }) {
  return (
    <AppText
      variant="note"
      tone={count >= MAX_ATTACHMENTS ? 'err' : 'sub'}
      style={styles.counter}
    >{`${count}/${MAX_ATTACHMENTS}`}</AppText>
  );
}

function Progress({ text }: { text: string }) {
  const { ink } = useAppTheme();
  return (
    <View style={styles.progress}>
      <ActivityIndicator size="small" color={ink.accent} />
      <AppText variant="note" tone="sub" accessibilityLiveRegion="polite">
        {text}
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  editor: { gap: Spacing.sm },
  counter: { alignSelf: 'flex-end', fontVariant: ['tabular-nums'] },
  progress: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
});
