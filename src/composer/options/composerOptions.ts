import { isSame } from '@/core/revisions/writeState';
import {
  type ComposerDraft,
  type EditorOptions,
  newDraft,
  newEditorOptions,
} from '../draft/composerDraft';

type Option = {
  /** Their values make the option; as in a new draft, it is off. */
  fields: (keyof ComposerDraft | keyof EditorOptions)[];
  /** Told when switching it off has taken something away. */
  cleared: string;
};

/** What the user can hide of a post's options. */
export const composerOptions = {
  timer: {
    fields: ['timerEnabled', 'scheduleEnabled', 'replacePrevious', 'scheduleText'],
    cleared: 'Таймер/расписание отключены',
  },
  copyright: {
    fields: ['copyrightEnabled', 'copyright'],
    cleared: 'Источник (copyright) отключён',
  },
  story: { fields: ['story'], cleared: 'История отключена' },
  closeComments: { fields: ['closeComments'], cleared: 'Закрытие комментариев отключено' },
  autoComment: {
    fields: ['autoCommentEnabled', 'autoCommentText', 'autoCommentAttachments'],
    cleared: 'Авто-комментарий отключён',
  },
  muteNotifications: { fields: ['muteNotifications'], cleared: 'Уведомления включены' },
  signed: { fields: ['signed'], cleared: 'Подпись админа отключена' },
  watermark: { fields: ['wmEnabled', 'wmText'], cleared: 'Водяной знак — как в Настройках' },
  geo: { fields: ['geoLat', 'geoLng'], cleared: 'Геопозиция сброшена' },
} satisfies Record<string, Option>;

export type OptionKey = keyof typeof composerOptions;

type Fields = Record<string, unknown>;

/** The draft holds something for the option. */
export function isSet(draft: ComposerDraft, key: OptionKey): boolean {
  const now: Fields = { ...draft, ...draft.editorOptions };
  const unset: Fields = { ...newDraft(), ...newEditorOptions() };
  return composerOptions[key].fields.some((name) => !isSame(now[name], unset[name]));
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
