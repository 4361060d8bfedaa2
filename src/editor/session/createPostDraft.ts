import { hashKey } from '@tanstack/react-query';
import { createStore } from 'zustand/vanilla';
import { isDeepEqual } from '@/core/isDeepEqual';
import { toast } from '@/core/toast';
import {
  findOrdTextProblem,
  isOrdTextHidden,
  isOrdTextKey,
  ORD_TEXT_KEYS,
  type OrdDraftFields,
  type OrdTextKey,
  ordTextProblem,
} from '@/post/ads/ordDraftFields';
import { findTypedUrl, finishTargetUrls } from '@/post/ads/targetUrls';
import { describeRemovedAttachments } from '@/post/group/groupBoundAttachments';
import { omitAttachments } from '@/post/media/mediaState';
import { type PostTimer, scheduledAt, toTimer } from '@/post/options/postTimer';
import {
  normalizeStory,
  type StoryDraft,
  storyChanges,
  toStoryDraft,
} from '@/post/story/storyDraft';
import { createDraftText } from '@/post/textEditor/createDraftText';
import type { GarageItem, GarageUpdate } from '@/records/posts/garage';
import type { PostAttachment } from '@/records/posts/postFields';
import { decodeUrlsForEditing } from '@/ui/format/decodeUrlsInText';

/** Short texts, which are saved on blur. */
const lineNames = ['copyright', 'watermark_text', ...ORD_TEXT_KEYS] as const;
type LineName = (typeof lineNames)[number];

type Fields = Pick<GarageItem, LineName | 'ord_target_urls'> & {
  attachments: PostAttachment[];
  timer: PostTimer;
  story: StoryDraft;
};

export type PostDraft = ReturnType<typeof createPostDraft>;

/**
 * The fields that the user is editing, not sent yet. `mergeStored` is a three-way merge: `base` is the post
 * last merged, a field that differs from it was changed here and stays, every other one takes the new value.
 */
export function createPostDraft(item: GarageItem) {
  let base = { item, text: getEditorText(item), fields: toFields(item) };
  const names = Object.keys(base.fields) as (keyof Fields)[];
  const text = createDraftText(base.text);
  const store = createStore<Fields>(() => base.fields);

  const isTextChanged = () =>
    text.read() !== base.text && decodeUrlsForEditing(text.read()) !== base.text;
  /** An invalid requisite of an ad isn't sent until it is corrected. */
  const isInvalid = (name: keyof Fields): name is OrdTextKey =>
    isOrdTextKey(name) && ordTextProblem(name, store.getState()[name]) !== null;
  const isHidden = (name: OrdTextKey) => !base.item.is_ad || isOrdTextHidden(name, base.item);
  const isChanged = (name: keyof Fields) =>
    !isSame(name, store.getState(), base.fields) &&
    // Nobody can correct a field that isn't shown.
    !(isInvalid(name) && isHidden(name));
  const findInvalid = (): OrdDraftFields =>
    Object.fromEntries(
      ORD_TEXT_KEYS.filter((name) => isInvalid(name) && isChanged(name)).map((name) => [
        name,
        store.getState()[name],
      ]),
    );

  return {
    text,
    store,
    change: (changes: Partial<Fields>) => store.setState(changes),

    /**
     * Removes the polls and goods that could not follow the post to another community, and tells the user. Those that it
     * has had for that one are `returned`.
     */
    leaveBehind(removed: readonly PostAttachment[], returned: PostAttachment[] = []) {
      store.setState(({ attachments }) => {
        const kept = attachments.filter((each) => !removed.includes(each));
        return { attachments: [...kept, ...omitAttachments(returned, kept)] };
      });
      const notice = describeRemovedAttachments(removed);
      if (notice) toast.info(notice);
    },

    mergeStored(next: GarageItem) {
      if (next === base.item) return;
      const before = base;
      const isTextEdited = isTextChanged();
      const unchanged = names.filter((name) => !isChanged(name));
      base = { item: next, text: getEditorText(next), fields: toFields(next) };
      const { fields } = base;
      const updated = unchanged.filter((name) => !isSame(name, before.fields, fields));
      if (updated.length > 0) {
        store.setState(Object.fromEntries(updated.map((name) => [name, fields[name]])));
      }
      if (!isTextEdited && base.text !== before.text) text.edit(base.text);
    },

    isChanged: () => isTextChanged() || names.some(isChanged),

    /** Short fields, which are saved on blur. */
    fieldChanges(): GarageUpdate {
      const { story, ord_target_urls, ...typed } = store.getState();
      const lines = lineNames.filter((name) => isChanged(name) && !isInvalid(name));
      return {
        ...Object.fromEntries(lines.map((name) => [name, typed[name]?.trim() || null])),
        ...(isChanged('ord_target_urls') && { ord_target_urls: finishTargetUrls(ord_target_urls) }),
        ...(isChanged('story') && storyChanges(story, base.item)),
      };
    },

    /** What `fieldChanges` leaves out or would finish, for the device. */
    unfinishedFields(): GarageUpdate {
      const { ord_target_urls } = store.getState();
      const isTyping = isChanged('ord_target_urls') && findTypedUrl(ord_target_urls) !== undefined;
      return { ...findInvalid(), ...(isTyping && { ord_target_urls }) };
    },

    /** Why some requisites of an ad can't be saved as typed; empty if all can. */
    adProblem: () => findOrdTextProblem(findInvalid()) ?? '',

    /** Text and attachments, which are saved by the button, as the timer is. */
    postChanges: (): GarageUpdate => ({
      ...(isTextChanged() && { text: text.read() }),
      ...(isChanged('attachments') && { attachments: store.getState().attachments }),
    }),

    /** Undefined if the time is invalid. */
    timerChange(): GarageUpdate | undefined {
      if (!isChanged('timer')) return {};
      const { timer } = store.getState();
      const scheduled_at = scheduledAt(timer);
      return timer.timerEnabled && !scheduled_at ? undefined : { scheduled_at };
    },
  };
}

/** The post's text as its editor shows it. */
export const getEditorText = (item: GarageItem) => decodeUrlsForEditing(item.post_text);

const toFields = (item: GarageItem): Fields => ({
  ...(Object.fromEntries(lineNames.map((name) => [name, item[name]])) as Pick<Fields, LineName>),
  ord_target_urls: item.ord_target_urls,
  attachments: item.post_attachments,
  timer: toTimer(item.scheduled_at),
  story: toStoryDraft(item),
});

const isSameLine = (a: string | null, b: string | null) => (a ?? '').trim() === (b ?? '').trim();

function isSame(name: keyof Fields, one: Fields, other: Fields): boolean {
  switch (name) {
    case 'ord_target_urls':
      return hashKey([finishTargetUrls(one[name])]) === hashKey([finishTargetUrls(other[name])]);
    case 'attachments':
      return one[name] === other[name] || hashKey([one[name]]) === hashKey([other[name]]);
    case 'story':
      return hashKey([normalizeStory(one.story)]) === hashKey([normalizeStory(other.story)]);
    case 'timer':
      return isDeepEqual(toSetTime(one.timer), toSetTime(other.timer));
    default:
      return isSameLine(one[name], other[name]);
  }
}

const toSetTime = ({ timerEnabled, ...time }: PostTimer) => timerEnabled && time;
