import { isSameValue } from '@/garage/data/writes/garagePatch';
import {
  isSwitch,
  type NewPostOption,
  newPostOptions,
  postSwitches,
  type SwitchKey,
} from '@/post/options/optionDefinitions';
import { newStory } from '@/post/story/storyDraft';
import type { StoryFlags } from '@/post/story/storyTarget';
import {
  type ComposerDraft,
  type EditorOptions,
  newDraft,
  newEditorOptions,
} from '../draft/composerDraft';

type Option = {
  /** Its name in the sheet where the user chooses which options the composer shows. */
  label: string;
  /** The fields that belong to the option. It is off while all have the values of a new draft. */
  fields: readonly string[];
  /** Shown when hiding the option has reset something. */
  cleared?: string;
};

type OwnOption = Option & {
  fields: (keyof ComposerDraft | keyof EditorOptions | keyof StoryFlags)[];
};

const ownOptions: Record<Exclude<NewPostOption, SwitchKey>, OwnOption> = {
  timer: {
    label: 'Таймер / Расписание',
    fields: ['timerEnabled', 'scheduleEnabled', 'replacePrevious', 'scheduleText'],
    cleared: 'Таймер/расписание отключены',
  },
  copyright: {
    label: 'Источник (copyright)',
    fields: ['copyrightEnabled', 'copyright'],
    cleared: 'Источник (copyright) отключён',
  },
  // What was typed for the story stays for when the option is shown again.
  story: {
    label: 'История',
    fields: ['story_enabled', 'story_only'],
    cleared: 'История отключена',
  },
  auto_comment: {
    label: 'Комментарий и закрыть',
    fields: ['autoCommentEnabled', 'auto_comment_text', 'auto_comment_attachments'],
    cleared: 'Авто-комментарий отключён',
  },
  geo: { label: 'Геопозиция', fields: ['geo_lat', 'geo_lng'], cleared: 'Геопозиция сброшена' },
};

export type OptionKey = NewPostOption;

/** The post options that the user can hide in the composer. */
export const composerOptions = Object.fromEntries(
  newPostOptions.map((key): [OptionKey, Option] => [
    key,
    isSwitch(key) ? { fields: [key], ...postSwitches[key] } : ownOptions[key],
  ]),
) as Record<OptionKey, Option>;

type Fields = Record<string, unknown>;

/** Whether the option is in use in the draft. */
export function isSet(draft: ComposerDraft, key: OptionKey): boolean {
  const now: Fields = { ...draft, ...draft.editorOptions, ...draft.editorOptions.story };
  const unset: Fields = { ...newDraft(), ...newEditorOptions(), ...newStory };
  return composerOptions[key].fields.some((name) => !isSameValue(now[name], unset[name]));
}

/** The draft with the option's fields reset. */
export function withoutOption(draft: ComposerDraft, key: OptionKey): ComposerDraft {
  const names = composerOptions[key].fields;
  const reset = <Values extends object>(values: Values, unset: Values): Values => {
    const entries = Object.entries(unset).filter(([name]) => names.includes(name));
    return { ...values, ...Object.fromEntries(entries) };
  };
  const editorOptions = reset(draft.editorOptions, newEditorOptions());
  const story = reset(editorOptions.story, newStory);
  return { ...reset(draft, newDraft()), editorOptions: { ...editorOptions, story } };
}
