import {
  type Ref,
  useEffect,
  useImperativeHandle,
  useLayoutEffect,
  useState,
  useSyncExternalStore,
} from 'react';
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
import { createMediaUploads, type MediaHost, type MediaUploads } from './createMediaUploads';
import type { MediaApi } from './MediaApi';
import { type MediaActions, type MediaButtonKey, MediaButtons } from './MediaButtons';
import { MediaGrid } from './MediaGrid';
import { MediaImageViewer } from './MediaImageViewer';
import { MediaUrlForm } from './MediaUrlForm';
import {
  failedPollForm,
  failedUploads,
  getUploadName,
  hasSlotFor,
  hasUnfinished,
  isUploading,
  MAX_ATTACHMENTS,
  type MediaCard,
  type MediaState,
} from './mediaState';
import { progressText } from './outcomeNotice';
import { useMediaPickers } from './useMediaPickers';

export type MediaEditorHandle = {
  /** Whether there are failed uploads, or forms that were filled in but not added. */
  hasUnfinished: () => boolean;
  /** Call it before saving: adds a typed URL and asks about failed uploads. False to cancel the save. */
  confirmComplete: () => Promise<boolean>;
  /** For a post that is finished without them, as the user agreed. */
  removeFailed: () => void;
  pickPhoto: () => void;
  /** Counts as an upload while the work runs, so that the post can't be saved without its result. */
  whileBusy: MediaUploads['whileBusy'];
};

type Props = {
  api: MediaApi;
  ref?: Ref<MediaEditorHandle>;
  attachments: PostAttachment[];
  onChange: (attachments: PostAttachment[]) => void;
  /** True while uploads run: the post shouldn't be saved without them. */
  onUploadingChange?: (isUploading: boolean) => void;
  disabled?: boolean;
  /** Where polls and goods are created; left out where the post can't have any. */
  community?: PostCommunity;
  /** Inserts the text from the clipboard into the post. */
  onPaste?: () => void;
  /** Hides buttons; by default all are shown. */
  shows?: (button: MediaButtonKey) => boolean;
  /** The maximum number of attachments. */
  max?: number;
  /** Opens a photo among all photos of the post; by default it is shown alone. */
  onOpenPhotos?: (addresses: string[], index: number) => void;
  /** Lets uploads survive a restart of the app. Another post needs another `key`. */
  draft?: MediaDraft;
};

/** The attachments of a post, with buttons to add and remove them. */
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
  onOpenPhotos,
  draft,
}: Props) {
  const { state, uploads } = useMediaUploads({
    api,
    attachments,
    disabled,
    community,
    draft,
    max,
    onChange,
    onUploadingChange,
  });
  const pickers = useMediaPickers(uploads, disabled);
  const [viewed, setViewed] = useState<string>();
  const { address } = state;
  const isUrlFormOpen = address !== undefined;

  /** Polls and goods are created in a community. */
  const write =
    (forms: () => MediaForms, refusal = 'Нет активной группы') =>
    () => {
      if (community?.groupId) uploads.dispatch({ type: 'typed', forms: forms() });
      else toast.error(refusal);
    };
  const actions: MediaActions = {
    url: () => uploads.dispatch({ type: 'typed', forms: { address: '' } }),
    photo: pickers.pickPhoto,
    document: pickers.pickDocument,
    video: pickers.pickVideo,
    poll:
      community &&
      write(() => ({ poll: failedPollForm(state) ?? newPollForm() }), community.noPollText),
    market: community && write(() => ({ product: newProductForm() })),
    clipboard: onPaste,
  };

  useImperativeHandle(ref, () => ({
    hasUnfinished: () => hasUnfinished(uploads.getState()),
    confirmComplete: async () => uploads.addAddress() && confirmWithoutFailed(uploads.getState()),
    removeFailed: () => {
      for (const { id } of failedUploads(uploads.getState())) uploads.remove(id);
    },
    pickPhoto: pickers.pickPhoto,
    whileBusy: uploads.whileBusy,
  }));

  function open(url: string) {
    const photos = state.cards.flatMap(({ attachment }) =>
      attachment?.type === 'photo' && attachment.url ? attachment.url : [],
    );
    const toAddress = (each: string) => resolveUrl(each) ?? each;
    if (onOpenPhotos) onOpenPhotos(photos.map(toAddress), photos.indexOf(url));
    else setViewed(toAddress(url));
  }

  async function askToRemove(card: MediaCard) {
    const number = state.cards.indexOf(card) + 1;
    const { title, url, type } = card.attachment ?? { title: getUploadName(card.upload) };
    // A photo's address tells nobody anything.
    const name = type === 'photo' ? `Фото ${number}` : url;
    const isAgreed = await showConfirm({
      title: 'Удалить?',
      message: `Удалить "${title || name || `Вложение ${number}`}"?`,
      yes: 'Удалить',
      isDestructive: true,
    });
    if (!isAgreed) return;
    if (uploads.getState().cards.some(({ id }) => id === card.id)) uploads.remove(card.id);
    else toast.info('Вложение уже изменено или удалено — выберите его заново');
  }

  const isFull = state.cards.length >= max;
  function isDisabled(key: MediaButtonKey) {
    if (key === 'poll' || key === 'market') return !hasSlotFor(state, key);
    return key !== 'clipboard' && isFull;
  }
  return (
    <View style={styles.editor}>
      {max > 1 && state.cards.length > 0 && <Counter count={state.cards.length} />}
      <MediaGrid
        cards={state.cards}
        disabled={disabled}
        onOpen={open}
        onRemove={askToRemove}
        onRetry={uploads.retry}
      />
      {!disabled && (pickers.isPicking || isUploading(state)) && (
        <Progress text={currentProgress(state)} />
      )}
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

/** True if no upload has failed, or the user agrees to go on without the failed ones. */
function confirmWithoutFailed(state: MediaState): Promise<boolean> {
  const { length } = failedUploads(state);
  if (length === 0) return Promise.resolve(true);
  return showConfirm({
    title: 'Не все вложения загружены',
    message: `Не загружено: ${length}. Продолжить без этого?`,
    yes: 'Продолжить',
  });
}

type Options = MediaHost & { attachments: PostAttachment[] };

/** Connects `createMediaUploads` to the props of the editor. */
function useMediaUploads({ attachments, ...host }: Options) {
  const [uploads] = useState(() => createMediaUploads(attachments, host));
  const state = useSyncExternalStore(uploads.subscribe, uploads.getState);

  useLayoutEffect(() => uploads.setHost(host));
  useLayoutEffect(() => {
    uploads.open();
    return uploads.close;
  }, [uploads]);
  // A layout effect, so that no event can change an outdated list.
  useLayoutEffect(() => uploads.receive(attachments), [uploads, attachments]);
  useEffect(() => void uploads.restore(), [uploads]);

  return { state, uploads };
}
