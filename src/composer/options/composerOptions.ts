import { isSameValue } from '@/garage/data/writes/garagePatch';
import { postSwitches } from '@/post/options/postSwitches';
import {
  type ComposerDraft,
  type EditorOptions,
  newDraft,
  newEditorOptions,
} from '../draft/composerDraft';

type Option = {
  /** In the sheet where the user chooses what he sees. */
  label: string;
  /** Their values make the option; as in a new draft, it is off. */
  fields: (keyof ComposerDraft | keyof EditorOptions)[];
  /** Told when switching it off has taken something away. */
  cleared: string;
};

/** What the user can hide of a post's options. */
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

/** The draft holds something for the option. */
export function isSet(draft: ComposerDraft, key: OptionKey): boolean {
  const now: Fields = { ...draft, ...draft.editorOptions };
  const unset: Fields = { ...newDraft(), ...newEditorOptions() };
  return composerOptions[key].fields.some((name) => !isSameValue(now[name], unset[name]));
}

/** The draft without the option. */
export function withoutOption(draft: ComposerDraft, key: OptionKey): ComposerDraft {
  const names: readonly string[] = composerOptions[key].fields;
  const reset = <Values extends object>(values: Values, unset: Values): Values => {
    const entries = Object.entries(unset).filter(([name]) => names.includes(name));
    return { ...values, ...Object.fromEntries(entries) };
  };
  const editorOptions = reset(draft.editorOptions, newEditorOptions());
  return { ...reset(draft, newDraft()), editorOptions };
}
