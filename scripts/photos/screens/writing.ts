import type { Page } from '@playwright/test';
import { inHours, inTown } from '../../../e2e/garageTab';
import { TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { picture } from '../../../service/pictures/pictures';
import { down, open, pause, row, type Screen, scrollTo, type } from '../Screen';

const addStory = (post: object) =>
  inTown([
    {
      post_text: 'Ярмарка на площади в субботу! Приходите с детьми.',
      post_attachments: (['town', 'sea', 'hills'] as const).map((scene, index) => ({
        type: 'photo',
        url: picture(scene, index + 1),
      })),
      story_enabled: true,
      ...post,
    },
  ]);

const withStory = addStory({});

const storySent = addStory({
  status: 'sent',
  scheduled_at: inHours(-1),
  vk_post_id: `-${TOWN}_1200`,
  story_error: 'ВКонтакте не разрешил публиковать истории',
});

const configureStory = [
  'Гараж',
  open('Без таймера'),
  'Открыть запись',
  'Дополнительно',
  'Настроить историю',
];

const ad = (page: Page) => page.getByRole('checkbox', { name: 'Реклама', exact: true }).click();

const fromBot = {
  ...inTown([
    {
      post_text:
        'Велопрокат у пирса: второй час бесплатно. Забронировать: https://example.com/bikes',
      is_ad: true,
      ord_delete_at: inHours(-2),
      bot_answers: [
        { question: 'Что будем рекламировать?', answer: 'Велопрокат «Поехали» у пирса' },
        { question: 'Пришлите ИНН рекламодателя', answer: 'Скажу завтра' },
      ],
      bot_advertiser_incomplete: true,
    },
  ]),
  settings: connectedAccount({ ord_enabled: true }).settings,
};

const LONG_TEXT =
  'Друзья, в субботу встречаемся на набережной! Берите пледы, термосы и хорошее настроение. Вечером покажем кино под открытым небом: https://example.com/afisha';

async function openForecast(page: Page) {
  const forecast = page.getByRole('button', { name: /^Прогноз охвата/ });
  await forecast.click();
  await forecast.evaluate((header) => header.scrollIntoView());
}

export const writingScreens: Screen[] = [
  { name: 'composer', steps: ['Гараж', 'Создать запись'] },
  {
    name: 'composer-full',
    steps: ['Гараж', 'Создать запись', type('Текст поста', LONG_TEXT), 'Таймер', down],
  },
  {
    name: 'composer-options',
    steps: ['Гараж', 'Создать запись', 'Настройки редактора'],
  },
  { name: 'ad', steps: ['Гараж', 'Создать запись', ad] },
  {
    name: 'ad-wrong',
    steps: [
      ...['Гараж', 'Создать запись', type('Текст поста', LONG_TEXT), ad],
      type('Код ККТУ', '1.5'),
      type('ИНН рекламодателя', '390512345678390512345678'),
      scrollTo('Тип рекламодателя'),
    ],
  },
  {
    name: 'ad-addresses',
    steps: [
      ...['Гараж', 'Создать запись', type('Текст поста', LONG_TEXT), ad],
      scrollTo('Окончание размещения (необязательно)'),
    ],
  },
  { name: 'ad-stored', data: fromBot, steps: ['Гараж', open('Без таймера'), 'Открыть запись'] },
  {
    name: 'ad-stored-end',
    data: fromBot,
    steps: [
      ...['Гараж', open('Без таймера'), 'Открыть запись', 'Дополнительно'],
      scrollTo('Сохранить реквизиты'),
    ],
  },
  {
    name: 'composer-comment',
    steps: ['Гараж', 'Создать запись', 'Комментарий и закрыть', 'Источник (copyright)', down],
  },
  {
    name: 'composer-reach',
    steps: ['Гараж', 'Создать запись', type('Текст поста', LONG_TEXT), openForecast],
  },
  { name: 'editor-reach', steps: ['Гараж', open('С таймером'), 'Открыть запись', openForecast] },
  {
    name: 'poll',
    steps: ['Гараж', 'Создать запись', row('Опрос'), pause, type('Вариант 1', 'Ржаной')],
  },
  {
    name: 'product',
    steps: ['Гараж', 'Создать запись', 'Товар', type('Название', 'Каравай'), type('Цена', '450')],
  },
  { name: 'editor', steps: ['Гараж', open('С таймером'), 'Открыть запись'] },
  {
    name: 'editor-more',
    steps: ['Гараж', open('С таймером'), 'Открыть запись', 'Дополнительно', down],
  },
  {
    name: 'story-options',
    data: withStory,
    steps: ['Гараж', open('Без таймера'), 'Открыть запись', 'Дополнительно', scrollTo('Куда')],
  },
  { name: 'story', data: withStory, steps: [...configureStory] },
  { name: 'story-text', data: withStory, steps: [...configureStory, 'Подпись: Читать'] },
  {
    name: 'story-alone',
    data: addStory({ story_only: true, story_link_url: 'example.com' }),
    steps: [...configureStory, down],
  },
  {
    name: 'story-missing',
    data: storySent,
    steps: ['Гараж', 'Редактировать'],
  },
  {
    name: 'story-publish',
    data: storySent,
    steps: ['Гараж', 'Редактировать', 'Опубликовать историю'],
  },
  { name: 'composer-templates', steps: ['Гараж', 'Создать запись', 'Шаблоны'] },
];
