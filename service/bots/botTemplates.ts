/*
 * Keeps the ready-made scenarios of the secretary bot and runs them through `BotScenarioSchema`
 * whenever they are asked for. The templates are written in the schema's input form, so they may
 * leave out what it fills in: `news` has no `intro`, `faq` no `final_text`. A template that breaks
 * the schema therefore fails at the call, not at loading.
 */
import type { z } from 'zod';
import { BotScenarioSchema } from '@/records/bot/botScenario';

/**
 * Also the default in the hints of `bots.ts`; sharing the constant keeps the template and the hint
 * equal.
 */
export const PRIVACY_NOTICE =
  'Отправляя данные, вы соглашаетесь на их обработку для маркировки рекламы по закону о рекламе. Мы передадим их оператору рекламных данных.';

/**
 * `as const` keeps `kind` a literal, which the schema's type needs to tell the kinds of steps
 * apart.
 */
const text = (id: string, prompt: string, optional = false) => ({
  id,
  kind: 'text' as const,
  prompt,
  optional,
});
const media = (id: string, prompt: string) => ({ id, kind: 'media' as const, prompt });

/**
 * `describeTexts` in `bots.ts` looks for `reply` inside `then` to offer the answer for editing.
 */
const reply = (id: string, label: string, answer: string) => ({
  id,
  label,
  // biome-ignore lint/suspicious/noThenProperty: the app's name; the value is never awaited
  then: { reply: answer },
});

/**
 * `bots.ts` builds paths such as `scenarios.ad.steps.what.prompt` from these ids, so they must be
 * unique among scenarios, among the steps of one scenario and among the options of one step. It
 * also picks `ad` and `news` by their `template` for a community without a version 2 bot, so
 * renaming those changes what it is offered.
 */
const templates: z.input<typeof BotScenarioSchema>[] = [
  {
    id: 'ad',
    template: 'ad',
    label: 'Реклама',
    emoji: '📣',
    intro: 'Размещаем рекламу с маркировкой. Стоимость: {price}.',
    privacy_notice: PRIVACY_NOTICE,
    price: '',
    steps: [
      text('what', 'Что будем рекламировать?'),
      media('materials', 'Пришлите текст и картинки для поста'),
      { id: 'ad_type', kind: 'ad_type', prompt: 'Кто рекламодатель?' },
      { id: 'inn', kind: 'inn', prompt: 'Пришлите ИНН рекламодателя', optional: true },
      { id: 'ad_name', kind: 'ad_name', prompt: 'Как называется организация или как вас зовут?' },
    ],
    outcome: { kind: 'garage' },
    final_text: 'Спасибо! Заявка у администратора, он ответит вам здесь.',
  },
  {
    id: 'news',
    template: 'news',
    label: 'Предложить новость',
    emoji: '📰',
    steps: [media('materials', 'Расскажите, что случилось, и приложите фотографии')],
    outcome: { kind: 'garage' },
    final_text: 'Спасибо за новость! Мы её посмотрим.',
  },
  {
    id: 'listing',
    template: 'listing',
    label: 'Объявление',
    emoji: '📌',
    steps: [media('materials', 'Пришлите текст объявления и фотографии')],
    outcome: { kind: 'garage' },
    final_text: 'Объявление у администратора.',
  },
  {
    id: 'order',
    template: 'order',
    label: 'Заказ или запись',
    emoji: '🗓',
    steps: [
      text('name', 'Как к вам обращаться?'),
      { id: 'date', kind: 'date', prompt: 'На какую дату планируем?' },
      { id: 'time', kind: 'time', prompt: 'В какое время вам удобно?' },
      text('wishes', 'Что ещё нам нужно знать?', true),
    ],
    outcome: { kind: 'admin' },
    final_text: 'Записали! Скоро подтвердим.',
  },
  {
    id: 'faq',
    template: 'faq',
    label: 'Частые вопросы',
    emoji: '❓',
    steps: [
      {
        id: 'question',
        kind: 'choice',
        prompt: 'Что вас интересует?',
        options: [
          reply('hours', 'Когда вы работаете?', 'Каждый день с 10 до 20.'),
          reply('contacts', 'Как с вами связаться?', 'Напишите нам прямо здесь.'),
        ],
      },
    ],
    outcome: { kind: 'none' },
  },
  {
    id: 'partner',
    template: 'partner',
    label: 'Сотрудничество',
    emoji: '🤝',
    steps: [text('offer', 'Что вы предлагаете?'), text('contacts', 'Как с вами связаться?')],
    outcome: { kind: 'admin' },
    final_text: 'Спасибо, мы ответим вам здесь.',
  },
];

/** The ready-made buttons that a user can add to a bot, switched off. */
export const botTemplates = () => templates.map((template) => BotScenarioSchema.parse(template));
