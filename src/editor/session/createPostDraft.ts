import { hashKey } from '@tanstack/react-query';
import { createStore } from 'zustand/vanilla';
import { cleanStory, type StoryDraft, storyChanges, storyDraftOf } from '@/post/story/storyDraft';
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

/** The local day and time at which the post goes out. */
export type PostTimer = { isOn: boolean; date: string; time: string };

type Fields = {
  attachments: PostAttachment[];
  timer: PostTimer;
  copyright: string;
  watermarkText: string;
  story: StoryDraft;
};

/** A time that can't be saved, in the words for the user. */
export class TimerError extends Error {}

export type PostDraft = ReturnType<typeof createPostDraft>;

/**
 * What the user is writing, not sent yet. Where he has changed nothing it follows the post, so
 * "changed" is simply whatever differs from the post last followed.
 */
export function createPostDraft(item: GarageItem) {
  let followed = { item, text: textOf(item), fields: fieldsOf(item) };
  const text = createDraftText(followed.text, () => {});
  const store = createStore<Fields>(() => followed.fields);

  const isTextChanged = () =>
    text.read() !== followed.text && decodeUrlsForEditing(text.read()) !== followed.text;
  const isChanged = (name: keyof Fields) =>
    !isSame[name](store.getState()[name] as never, followed.fields[name] as never);

  return {
    text,
    store,
    change: (changes: Partial<Fields>) => store.setState(changes),

    follow(next: GarageItem) {
      if (next === followed.item) return;
      const before = followed;
      const isTextKept = isTextChanged();
      const names = Object.keys(before.fields) as (keyof Fields)[];
      const unchanged = names.filter((name) => !isChanged(name));
      followed = { item: next, text: textOf(next), fields: fieldsOf(next) };
      const { fields } = followed;
      const news = unchanged.filter(
        (name) => !isSame[name](before.fields[name] as never, fields[name] as never),
      );
      if (news.length > 0) {
        store.setState(Object.fromEntries(news.map((name) => [name, fields[name]])));
      }
      if (!isTextKept && followed.text !== before.text) text.load(followed.text);
    },

    isChanged: () => isTextChanged() || Object.keys(followed.fields).some(isChangedName),

    /** The short fields, which are saved as soon as the user has finished with them. */
    fieldChanges(): GarageUpdate {
      const { copyright, watermarkText, story } = store.getState();
      return {
        ...(isChanged('copyright') && { copyright: copyright.trim() || null }),
        ...(isChanged('watermarkText') && { watermark_text: watermarkText.trim() || null }),
        ...(isChanged('story') && storyChanges(story, followed.item)),
      };
    },

    /** Text and attachments, which wait for the user's own save, as the timer does. */
    postChanges: (): GarageUpdate => ({
      ...(isTextChanged() && { text: text.read() }),
      ...(isChanged('attachments') && { attachments: store.getState().attachments }),
    }),

    /** Throws a `TimerError` for what is no time. */
    timerChange(): GarageUpdate {
      const { timer } = store.getState();
      return isChanged('timer') ? { scheduled_at: timer.isOn ? momentOf(timer) : null } : {};
    },
  };

  function isChangedName(name: string) {
    return isChanged(name as keyof Fields);
  }
}

/** The post's text as its editor shows it. */
export const textOf = (item: GarageItem) => decodeUrlsForEditing(item.post_text);

const fieldsOf = (item: GarageItem): Fields => ({
  attachments: item.post_attachments,
  timer: timerOf(item),
  copyright: item.copyright ?? '',
  watermarkText: item.watermark_text ?? '',
  story: storyDraftOf(item),
});

function timerOf({ scheduled_at }: GarageItem): PostTimer {
  const [date, time] = [toDatePart(scheduled_at), toTimePart(scheduled_at)];
  if (date) return { isOn: true, date, time };
  const { dateStr, timeStr } = defaultFutureLocal();
  return { isOn: false, date: dateStr, time: timeStr };
}

type Comparisons = { [Name in keyof Fields]: (a: Fields[Name], b: Fields[Name]) => boolean };

const isSameLine = (a: string, b: string) => a.trim() === b.trim();

const isSame: Comparisons = {
  attachments: (a, b) => a === b || hashKey([a]) === hashKey([b]),
  timer: (a, b) => (a.isOn ? b.isOn && a.date === b.date && a.time === b.time : !b.isOn),
  copyright: isSameLine,
  watermarkText: isSameLine,
  story: (a, b) => hashKey([cleanStory(a)]) === hashKey([cleanStory(b)]),
};

function momentOf({ date, time }: PostTimer): string {
  try {
    return localToUTCISO(date, time);
  } catch {
    throw new TimerError('Некорректная дата или время');
  }
}
