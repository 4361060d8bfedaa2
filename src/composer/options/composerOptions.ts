import { isSameValue } from '@/garage/data/writes/garagePatch';
import { postSwitches } from '@/post/options/postSwitches';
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
  fields: (keyof ComposerDraft | keyof EditorOptions)[];
  /** Shown when hiding the option has reset something. */
  cleared: string;
};

/** The post options that the user can hide in the composer. */
export const composerOptions = {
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
  story: { label: 'История', fields: ['story'], cleared: 'История отключена' },
  closeComments: {
    label: postSwitches.closeComments.label,
    fields: ['closeComments'],
    cleared: 'Закрытие комментариев отключено',
  },
  autoComment: {
    label: 'Комментарий и закрыть',
    fields: ['autoCommentEnabled', 'autoCommentText', 'autoCommentAttachments'],
    cleared: 'Авто-комментарий отключён',
  },
  muteNotifications: {
    label: postSwitches.muteNotifications.label,
    fields: ['muteNotifications'],
    cleared: 'Уведомления включены',
  },
  signed: {
    label: postSwitches.signed.label,
    fields: ['signed'],
    cleared: 'Подпись админа отключена',
  },
  watermark: {
    label: 'Водяной знак',
    fields: ['wmEnabled', 'wmText'],
    cleared: 'Водяной знак — как в Настройках',
  },
  geo: { label: 'Геопозиция', fields: ['geoLat', 'geoLng'], cleared: 'Геопозиция сброшена' },
} satisfies Record<string, Option>;

export type OptionKey = keyof typeof composerOptions;

type Fields = Record<string, unknown>;

/** Whether the option is in use in the draft. */
export function isSet(draft: ComposerDraft, key: OptionKey): boolean {
  const now: Fields = { ...draft, ...draft.editorOptions };
  const unset: Fields = { ...newDraft(), ...newEditorOptions() };
  return composerOptions[key].fields.some((name) => !isSameValue(now[name], unset[name]));
}

/** The draft with the option's fields reset. */
export function withoutOption(draft: ComposerDraft, key: OptionKey): ComposerDraft {
  const names: readonly string[] = composerOptions[key].fields;
  const reset = <Values extends object>(values: Values, unset: Values): Values => {
    const entries = Object.entries(unset).filter(([name]) => names.includes(name));
    return { ...values, ...Object.fromEntries(entries) };
  };
  const editorOptions = reset(draft.editorOptions, newEditorOptions());
  return { ...reset(draft, newDraft()), editorOptions };
}
