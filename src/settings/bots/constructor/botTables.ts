import type { BotOutcomeKind, BotStepKind } from '@/records/bot/botScenario';

/** The kinds of questions that a user can add. */
export const STEP_TYPES = [
  { kind: 'text', label: 'Вопрос — ответ текстом', example: 'Как к вам обращаться?', icon: '✎' },
  { kind: 'media', label: 'Фото и текст', example: 'Пришлите описание и фотографии', icon: '▧' },
  {
    kind: 'choice',
    label: 'Кнопки-варианты',
    example: 'Что вас интересует? [Цены] [Запись]',
    icon: '☷',
  },
  { kind: 'date', label: 'Дата', example: 'На какую дату планируем?', icon: '▦' },
  { kind: 'time', label: 'Время', example: 'В какое время вам удобно?', icon: '◷' },
] as const satisfies readonly {
  kind: BotStepKind;
  label: string;
  example: string;
  icon: string;
}[];

export type OfferedStepKind = (typeof STEP_TYPES)[number]['kind'];

/** What can happen to the answers. */
export const OUTCOMES: Record<BotOutcomeKind, string> = {
  garage: 'Черновик в Гараже',
  admin: 'Прислать вам',
  suggest: 'Отправить в предложенные записи',
  topic: 'В обсуждение',
  none: 'Ответы на кнопках',
};

/** For what only a newer version can set up. It stays as it is until the user chooses something else. */
export const UNKNOWN_OUTCOME = 'Настроено в новой версии Razude';
