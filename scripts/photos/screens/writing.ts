/*
 * Photographs writing: the composer, advertising, polls, the editor of stored posts and stories. A
 * new post needs only steps, while a stored one comes from `data`, built with `inTown` and opened
 * from the part of the garage where it lies. Errors come from `fail` with a status and a text of
 * the service, set before the press that sends the request. `LONG_TEXT` serves wherever a post
 * needs words.
 */
import type { Page } from '@playwright/test';
import { inHours, inTown, sevenPosts } from '../../../e2e/garageTab';
import { addPhotos, button } from '../../../e2e/user';
import { TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { picture } from '../../../service/pictures/pictures';
import { down, fail, goOffline, open, pause, row, type Screen, scrollTo, type } from '../Screen';

/**
 * `post` is spread last, so its fields win over the ones above: `addStory({})` gives the plain
 * draft, and others add or replace fields. `as const` keeps the scene names as literals instead of
 * widening them to strings. `index + 1` gives the three pictures the numbers 1 to 3.
 */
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

/**
 * Has no time set, which is why its screens open it under "Без таймера".
 */
const withStory = addStory({});

/**
 * The post is out, but its story was refused. It went out an hour ago by the time of the run, and
 * `vk_post_id` says where it stands on the wall. Its screens press "Редактировать" straight in the
 * garage, without opening a part of it first.
 */
const storySent = addStory({
  status: 'sent',
  scheduled_at: inHours(-1),
  vk_post_id: `-${TOWN}_1200`,
  story_error: 'ВКонтакте не разрешил публиковать истории',
});

/**
 * Long on purpose of the photo: a message that names three communities, with quotation marks
 * inside quotation marks, shows how the app wraps an error.
 */
const REFUSAL =
  'ВКонтакте не пускает в сообщества «Город у моря», «Тёплая кухня» и «Приют «Добрая лапа»». Включите двухэтапный вход, а если не поможет, напишите в поддержку';

/**
 * Goes through "Без таймера", so it fits only data whose post has no time, such as `withStory`.
 */
const configureStory = [
  'Гараж',
  open('Без таймера'),
  'Открыть запись',
  'Дополнительно',
  'Настроить историю',
];

/**
 * `exact` leaves out checkboxes whose names merely contain the word.
 */
const ad = (page: Page) => page.getByRole('checkbox', { name: 'Реклама', exact: true }).click();

/**
 * An advertising draft with answers gathered by the bot. The second question asks for the
 * advertiser's INN and gets "Скажу завтра", which agrees with `bot_advertiser_incomplete`. Only
 * `settings` is taken from the connected account: spreading the whole of it here would put its
 * other fields over those that `inTown` made.
 */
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

/**
 * Ends with a link, so one text shows both wrapped lines and an address.
 */
const LONG_TEXT =
  'Друзья, в субботу встречаемся на набережной! Берите пледы, термосы и хорошее настроение. Вечером покажем кино под открытым небом: https://example.com/afisha';

/**
 * The name of the key's field ends with the provider's name, so the two have to change together.
 */
const withAI = connectedAccount({ ai_provider: 'proxyapi', ai_api_key_proxyapi: 'key' });

/**
 * Its time passed an hour ago and the status is `failed`, so the editor has a reason to show. The
 * source is a percent-encoded address, with `include_source` on.
 */
const notSent = inTown([
  {
    post_text: 'Что подарить соседке на новоселье?',
    status: 'failed',
    scheduled_at: inHours(-1),
    fail_reason: 'Слишком много публикаций за сутки. Попробуйте завтра',
    source_url: 'https://example.com/%D1%81%D0%BE%D0%B2%D0%B5%D1%82',
    include_source: true,
  },
]);

/**
 * Five hours ahead, so the post is still waiting and is found under "С таймером".
 */
const queued = inTown([
  { post_text: 'Ярмарка в субботу', status: 'queued', scheduled_at: inHours(5) },
]);

/** A colleague has saved the post since it was opened. */
const conflict = {
  status: 409,
  headers: { 'x-team-error': 'version_conflict', 'x-edit-rev': '7' },
  json: { detail: 'Запись только что изменили' },
};

async function openForecast(page: Page) {
  // The name is matched by its beginning, so whatever follows "Прогноз охвата" in the header
  // doesn't matter.
  const forecast = page.getByRole('button', { name: /^Прогноз охвата/ });
  await forecast.click();
  // Brings the header to the top of the view, so that the photo shows what opened below it. It
  // comes after the click, because a closed section may leave the page too short to scroll that
  // far.
  await forecast.evaluate((header) => header.scrollIntoView());
}

/**
 * `composer-ai` gives its route an empty handler, so the request is never answered and the photo
 * catches the work in progress; `composer-ai-refused` answers the same request with 402.
 * `editor-conflict` sets its 409 for `PATCH` alone, so opening the post still works and only
 * saving is refused. In `ad-wrong` the INN has 24 digits, where a real one has 10 or 12.
 * `composer-offline` cuts the connection only after the text is typed, just before saving.
 */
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
  { name: 'composer-new', data: {}, steps: ['Гараж', 'Создать запись'] },
  {
    name: 'composer-offline',
    steps: [
      ...['Гараж', 'Создать запись', type('Текст поста', LONG_TEXT), goOffline],
      ...['Сохранить и закрыть', pause, pause],
    ],
  },
  {
    name: 'composer-refused',
    steps: [
      ...['Гараж', 'Создать запись', type('Текст поста', LONG_TEXT)],
      fail('POST', '/posts', { status: 400, json: { detail: REFUSAL } }),
      'Сохранить и закрыть',
      pause,
    ],
  },
  {
    name: 'composer-photos',
    steps: [
      ...['Гараж', 'Создать запись', fail('POST', '/uploads*', { status: 503 })],
      (page) => addPhotos(page, button(page, 'Фото').first(), 'pie-1', 'cat-2'),
      ...[pause, /* The toast goes */ pause],
    ],
  },
  {
    name: 'composer-ai',
    data: withAI,
    steps: [
      ...['Гараж', 'Создать запись', type('Текст поста', LONG_TEXT)],
      (page) => page.route('**/ai/process', () => {}),
      'Без ошибок',
    ],
  },
  {
    name: 'composer-ai-refused',
    data: withAI,
    steps: [
      ...['Гараж', 'Создать запись', type('Текст поста', LONG_TEXT)],
      fail('POST', '/ai/process', { status: 402, json: { detail: 'Кончились деньги' } }),
      'Без ошибок',
    ],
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
    name: 'poll-refused',
    steps: [
      fail('POST', '/polls', { status: 422, json: { detail: 'Опросы временно недоступны' } }),
      ...['Гараж', 'Создать запись', row('Опрос'), pause, type('Вопрос', 'Какой хлеб вкуснее?')],
      ...[type('Вариант 1', 'Ржаной'), type('Вариант 2', 'Белый'), 'Добавить опрос', pause],
    ],
  },
  {
    name: 'product',
    steps: ['Гараж', 'Создать запись', 'Товар', type('Название', 'Каравай'), type('Цена', '450')],
  },
  { name: 'editor', steps: ['Гараж', open('С таймером'), 'Открыть запись'] },
  { name: 'editor-failed', data: notSent, steps: ['Гараж', 'Открыть запись'] },
  { name: 'editor-queued', data: queued, steps: ['Гараж', open('С таймером'), 'Открыть запись'] },
  {
    name: 'editor-conflict',
    data: withStory,
    steps: [
      ...['Гараж', open('Без таймера'), 'Открыть запись', fail('PATCH', '/garage/*', conflict)],
      ...[type('Текст поста', LONG_TEXT), 'Сохранить', pause],
    ],
  },
  {
    name: 'editor-series',
    data: withStory,
    steps: [
      ...['Гараж', open('Без таймера'), 'Открыть запись', 'Расписание'],
      ...[type('Расписание публикаций', sevenPosts), scrollTo('Создать публикации по расписанию')],
    ],
  },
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
