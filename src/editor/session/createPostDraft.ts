import { hashKey } from '@tanstack/react-query';
import { createStore } from 'zustand/vanilla';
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
import {
  defaultFutureLocal,
  localToUTCISO,
  toDatePart,
  toTimePart,
} from '@/ui/format/scheduleDates';

/** When the post will be published, in local time. */
export type PostTimer = { isOn: boolean; date: string; time: string };

type Fields = {
  attachments: PostAttachment[];
  timer: PostTimer;
  copyright: string | null;
  watermark_text: string | null;
  story: StoryDraft;
};

/** A time that can't be saved; the message is for the user. */
export class TimerError extends Error {}

export type PostDraft = ReturnType<typeof createPostDraft>;

/**
 * The fields that the user is editing, not sent yet. `mergeStored` is a three-way merge: `base` is the post
 * last merged, a field that differs from it was changed here and stays, every other one takes the new value.
 */
export function createPostDraft(item: GarageItem) {
  let base = { item, text: getEditorText(item), fields: toFields(item) };
  const text = createDraftText(base.text, () => {});
  const store = createStore<Fields>(() => base.fields);

  const isTextChanged = () =>
    text.read() !== base.text && decodeUrlsForEditing(text.read()) !== base.text;
  const isChanged = (name: keyof Fields) =>
    !comparisons[name](store.getState()[name] as never, base.fields[name] as never);

  return {
    text,
    store,
    change: (changes: Partial<Fields>) => store.setState(changes),

    mergeStored(next: GarageItem) {
      if (next === base.item) return;
      const before = base;
      const isTextEdited = isTextChanged();
      const names = Object.keys(before.fields) as (keyof Fields)[];
      const unchanged = names.filter((name) => !isChanged(name));
      base = { item: next, text: getEditorText(next), fields: toFields(next) };
      const { fields } = base;
      const updated = unchanged.filter(
        (name) => !comparisons[name](before.fields[name] as never, fields[name] as never),
      );
      if (updated.length > 0) {
        store.setState(Object.fromEntries(updated.map((name) => [name, fields[name]])));
      }
      if (!isTextEdited && base.text !== before.text) text.load(base.text);
    },

    isChanged: () => isTextChanged() || Object.keys(base.fields).some(isChangedName),

    /** Short fields, which are saved on blur. */
    fieldChanges(): GarageUpdate {
      const { copyright, watermark_text, story } = store.getState();
      return {
        ...(isChanged('copyright') && { copyright: copyright?.trim() || null }),
        ...(isChanged('watermark_text') && { watermark_text: watermark_text?.trim() || null }),
        ...(isChanged('story') && storyChanges(story, base.item)),
      };
    },

    /** Text and attachments, which are saved by the button, as the timer is. */
    postChanges: (): GarageUpdate => ({
      ...(isTextChanged() && { text: text.read() }),
      ...(isChanged('attachments') && { attachments: store.getState().attachments }),
    }),

    /** Throws a `TimerError` if the time is invalid. */
    timerChange(): GarageUpdate {
      const { timer } = store.getState();
      return isChanged('timer') ? { scheduled_at: timer.isOn ? toTimestamp(timer) : null } : {};
    },
  };

  function isChangedName(name: string) {
    return isChanged(name as keyof Fields);
  }
}

/** The post's text as its editor shows it. */
export const getEditorText = (item: GarageItem) => decodeUrlsForEditing(item.post_text);

const toFields = (item: GarageItem): Fields => ({
  attachments: item.post_attachments,
  timer: toTimer(item),
  copyright: item.copyright,
  watermark_text: item.watermark_text,
  story: toStoryDraft(item),
});

function toTimer({ scheduled_at }: GarageItem): PostTimer {
  const [date, time] = [toDatePart(scheduled_at), toTimePart(scheduled_at)];
  if (date) return { isOn: true, date, time };
  const { dateStr, timeStr } = defaultFutureLocal();
  return { isOn: false, date: dateStr, time: timeStr };
}

type Comparisons = { [Name in keyof Fields]: (a: Fields[Name], b: Fields[Name]) => boolean };

const isSameLine = (a: string | null, b: string | null) => (a ?? '').trim() === (b ?? '').trim();

const comparisons: Comparisons = {
  attachments: (a, b) => a === b || hashKey([a]) === hashKey([b]),
  timer: (a, b) => (a.isOn ? b.isOn && a.date === b.date && a.time === b.time : !b.isOn),
  copyright: isSameLine,
  watermark_text: isSameLine,
  story: (a, b) => hashKey([normalizeStory(a)]) === hashKey([normalizeStory(b)]),
};

function toTimestamp({ date, time }: PostTimer): string {
  try {
    return localToUTCISO(date, time);
  } catch {
    throw new TimerError('Некорректная дата или время');
  }
}
