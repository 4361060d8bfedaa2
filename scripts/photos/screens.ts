import type { Page } from '@playwright/test';
import { inHours, inTown } from '../../e2e/garageTab';
import { share } from '../../e2e/share';
import { demoCommunities, TOWN } from '../../service/demo/communities';
import { connectedAccount } from '../../service/demo/connectedAccount';
import { picture } from '../../service/pictures/pictures';
import { communityKey } from '../../service/vk/demoKeys';
import type { AccountData } from '../../service/world';

export type Screen = {
  name: string;
  /** Texts or labels to press one after another, or what else to do. */
  steps: (string | ((page: Page) => Promise<unknown>))[];
  /** A component's own page in place of the app. */
  stage?: string;
  signedOut?: boolean;
  /** An account of its own in place of the demo's. */
  data?: AccountData;
  /** On its side. */
  landscape?: boolean;
};

const type = (label: string, text: string) => (page: Page) =>
  page.getByLabel(label).first().fill(text);

const open = (heading: string) => (page: Page) =>
  page.getByRole('heading', { name: heading }).first().click();

const scrollTo = (text: string) => (page: Page) =>
  page
    .getByText(text, { exact: true })
    .first()
    .evaluate((element) => element.scrollIntoView({ block: 'center' }));

/** VK's own post among the timed ones. */
const openPostponed = async (page: Page) => {
  const forecast = page.getByText(/^Прогноз на выходные/).first();
  await forecast.scrollIntoViewIfNeeded();
  await page.getByRole('button', { name: 'Изменить', exact: true }).first().click();
};

const down = async (page: Page) => {
  await page.mouse.move(150, 400);
  await page.mouse.wheel(0, 5000);
};

const row = (name: string) => (page: Page) =>
  page.getByRole('button', { name, exact: true }).last().click();

const townCard = (page: Page) =>
  page.getByRole('button', { name: 'Город у моря' }).filter({ hasText: 'id ' }).click();

const holdLog = (page: Page) =>
  page.getByRole('button', { name: 'Лог ошибок' }).click({ delay: 700 });

const watermark = (page: Page) => page.getByRole('switch', { name: 'Водяной знак' }).click();

/** Touches the button that leads to VK, and answers there. */
const atVk =
  (...answers: string[]) =>
  async (page: Page) => {
    const opened = page.waitForEvent('popup');
    await page.getByRole('button', { name: 'Войти через ВКонтакте' }).tap();
    const vk = await opened;
    for (const answer of answers) await vk.getByRole('button', { name: answer }).tap();
  };

const shareKey = (page: Page) =>
  share(page, {
    text: `https://oauth.vk.com/blank.html#access_token_${TOWN}=${communityKey(TOWN)}&expires_in=0`,
  });

const recent = [
  'Стена',
  'Действия со стеной',
  (page: Page) => page.getByRole('button', { name: 'Комментарии', exact: true }).click(),
];
const typedAnswer = type('Ответ от имени группы...', 'Спасибо! Завтра снимем ещё.');
const photographer = [
  ...recent,
  'Поиск по комментариям',
  type('Поиск по тексту', 'камерой'),
  'Артём Никитин',
];
const pause = (page: Page) => page.waitForTimeout(2500);
const storyOf = (post: object) =>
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
const withStory = storyOf({});
const storySent = storyOf({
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

const connect = ['Гараж', 'Создать запись', 'Войти через ВКонтакте'];
const addCommunity = ['Гараж', 'Создать запись', 'Добавить сообщество'];
const longNames = demoCommunities().map((community) => ({
  ...community,
  name: `${community.name}: новости, афиша и объявления района`,
}));
const keyless = connectedAccount({
  groups: longNames.map(({ id, name }) => ({ group_id: String(id), display_name: name })),
});

const manyCommunities = connectedAccount({
  groups: Array.from({ length: 40 }, (_, index) => ({
    group_id: String(500 + index),
    display_name: `Район ${index + 1}: новости и афиша`,
  })),
});

const LONG_TEXT =
  'Друзья, в субботу встречаемся на набережной! Берите пледы, термосы и хорошее настроение. Вечером покажем кино под открытым небом: https://example.com/afisha';

const kit = ['Сменить', 'Подпись автора', 'Отложить', 'Запись с меню', 'Вишня', 'Повторить'].map(
  (text, index) => ({
    name: `kit-${index + 1}`,
    stage: 'src/ui/Kit.stage.tsx',
    steps: [scrollTo(text)],
  }),
);

const POST_OF_VK = `https://vk.com/wall-${TOWN}_2`;

const links =
  (...texts: string[]) =>
  async (page: Page) => {
    for (const text of texts)
      await page.getByPlaceholder('Ссылка на пост VK или Telegram').last().fill(text);
  };

const youngAccount = connectedAccount({ created_at: new Date().toISOString() });
const blocked = connectedAccount({
  vk_token_invalid_at: new Date().toISOString(),
  vk_token_invalid_reason: 'blocked',
});
/** Starts the app anew without the device's copies, while the service keeps silent. */
const whileLoading = async (page: Page) => {
  await page.route(/\/api\/v1\/(?!settings)/, () => {});
  await page.evaluate(() => {
    for (const key of Object.keys(localStorage)) {
      if (!key.includes('auth_session')) localStorage.removeItem(key);
    }
  });
  await page.reload();
};

const troubles = inTown([
  { post_text: 'Ярмарка', status: 'failed', scheduled_at: inHours(-3), fail_reason: 'Нет прав' },
  {
    post_text: 'Каток открыт',
    status: 'sent',
    sent_to: ['Город у моря'],
    publish_warning: 'Вышел без фото',
  },
]);

export const screens: Screen[] = [
  ...kit,
  {
    name: 'kit-midnight',
    stage: 'src/ui/Kit.stage.tsx',
    steps: ['Полночь', scrollTo('Без уведомлений')],
  },
  { name: 'garage-loading', steps: [whileLoading, 'Гараж'] },
  { name: 'garage-troubles', data: troubles, steps: ['Гараж'] },
  { name: 'signin', steps: [], signedOut: true },
  { name: 'signin-register', steps: ['Зарегистрироваться'], signedOut: true },
  { name: 'signin-reset', steps: ['Забыли пароль?'], signedOut: true },
  { name: 'start', steps: [] },
  { name: 'home-links', steps: [links(POST_OF_VK, 'https://t.me/gorod/12', 'просто слова'), down] },
  { name: 'home-new', data: {}, steps: [] },
  { name: 'home-first', data: youngAccount, steps: [] },
  { name: 'home-keyless', data: keyless, steps: [links(POST_OF_VK)] },
  { name: 'home-blocked', data: blocked, steps: [] },
  { name: 'garage-timer', steps: ['Гараж', open('С таймером')] },
  { name: 'garage-pending', steps: ['Гараж', open('Без таймера')] },
  { name: 'garage-suggested', steps: ['Гараж', open('Предложенные')] },
  { name: 'garage-search', steps: ['Гараж', 'Поиск', type('Поиск по тексту', 'на')] },
  { name: 'garage-groups', steps: ['Гараж', 'Выбрать группу гаража'] },
  { name: 'garage-calendar', steps: ['Гараж', 'Показать календарём'] },
  { name: 'garage-calendar-week', steps: ['Гараж', 'Показать календарём', 'Неделя'] },
  { name: 'garage-calendar-side', steps: ['Гараж', 'Показать календарём'], landscape: true },
  { name: 'garage-trash', steps: ['Гараж', 'Корзина гаража'] },
  { name: 'wall', steps: ['Стена'] },
  { name: 'wall-menu', steps: ['Стена', 'Действия с записью'] },
  {
    name: 'vk-wall-editor',
    steps: [
      'Стена',
      (page) => page.getByRole('button', { name: 'Действия с записью' }).nth(1).click(),
      'Редактировать',
    ],
  },
  { name: 'vk-pinned', steps: ['Le', 'Закреп', pause] },
  { name: 'vk-suggested', steps: ['Гараж', open('Предложенные'), row('Ещё'), 'Редактировать'] },
  { name: 'vk-postponed', steps: ['Гараж', open('С таймером'), openPostponed] },
  { name: 'wall-timer', steps: ['Стена', 'Действия с записью', 'Удалить по таймеру'] },
  { name: 'wall-stats', steps: ['Стена', 'Действия с записью', 'Статистика'] },
  { name: 'wall-sort', steps: ['Стена', 'Действия со стеной', 'Сортировка', 'Лайки'] },
  {
    name: 'wall-search',
    steps: ['Стена', 'Действия со стеной', 'Поиск по стене', type('Поиск по стене', 'мо')],
  },
  { name: 'thread', steps: ['Стена', 'Комментарии: 3', pause] },
  {
    name: 'thread-answer',
    steps: ['Стена', 'Комментарии: 3', 'Ответить', type('Написать комментарий...', 'Спасибо!')],
  },
  { name: 'comments', steps: recent },
  { name: 'comments-answer', steps: [...recent, 'Ответить', typedAnswer] },
  { name: 'comments-none', steps: recent, data: { ...connectedAccount(), vk: { comments: [] } } },
  { name: 'vk-person', steps: photographer },
  { name: 'vk-closed', steps: [...recent, 'Екатерина Белова'] },
  { name: 'vk-community', steps: [...recent, 'Запись: Закат сегодня', 'Город у моря'] },
  { name: 'vk-comments', steps: [...photographer, 'Комментарии: 2'] },
  { name: 'composer', steps: ['Гараж', 'Создать запись'] },
  {
    name: 'composer-full',
    steps: ['Гараж', 'Создать запись', type('Текст поста', LONG_TEXT), 'Таймер', down],
  },
  {
    name: 'composer-options',
    steps: ['Гараж', 'Создать запись', 'Настройки редактора'],
  },
  {
    name: 'composer-comment',
    steps: ['Гараж', 'Создать запись', 'Комментарий и закрыть', 'Источник (copyright)', down],
  },
  {
    name: 'poll',
    steps: ['Гараж', 'Создать запись', row('Опрос'), type('Вариант 1', 'Ржаной')],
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
    data: storyOf({ story_only: true, story_link_url: 'example.com' }),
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
  { name: 'connect-login', data: {}, steps: connect },
  { name: 'connect-login-waiting', data: {}, steps: [...connect, atVk()] },
  { name: 'connect-login-done', data: {}, steps: [...connect, atVk('Разрешить', 'Да, это я')] },
  {
    name: 'connect-communities',
    data: { ...connectedAccount({ groups: [] }), vk: { communities: longNames } },
    steps: [...addCommunity, (page) => page.getByRole('checkbox').first().tap()],
  },
  {
    name: 'connect-communities-none',
    data: { ...connectedAccount({ groups: [] }), vk: { communities: [] } },
    steps: [...addCommunity, 'Сообщества нет в списке? Ввести ссылку вручную'],
  },
  { name: 'connect-key-found', data: keyless, steps: [shareKey, pause] },
  {
    name: 'connect-key',
    data: keyless,
    steps: [shareKey, 'Не сейчас', 'Получить ключ', 'Как получить ключ'],
  },
  { name: 'connect-key-list', data: keyless, steps: [shareKey, 'Не сейчас'] },
  { name: 'feed', steps: ['Лента'] },
  {
    name: 'feed-search',
    steps: ['Лента', type('Поиск по VK', 'борщ'), 'Найти'],
  },
  { name: 'feed-none', data: connectedAccount(), steps: ['Лента'] },
  { name: 'parsers', steps: ['Ещё', 'Парсеры'] },
  { name: 'parsers-feed', steps: ['Ещё', 'Парсеры', 'Открыть ленту'] },
  { name: 'parsers-new', steps: ['Ещё', 'Парсеры', 'Добавить парсер', 'Своё'] },
  { name: 'parsers-detail', steps: ['Ещё', 'Парсеры', 'Новости города: настройки'] },
  { name: 'parsers-listing', steps: ['Ещё', 'Парсеры', 'Афиша театра: настройки', down] },
  { name: 'settings', steps: ['Ещё'] },
  { name: 'settings-trash', steps: ['Ещё', 'Корзина'] },
  { name: 'settings-communities', steps: ['Ещё', 'Сообщества VK'] },
  { name: 'settings-communities-many', data: manyCommunities, steps: ['Ещё', 'Сообщества VK'] },
  { name: 'settings-add', steps: ['Ещё', 'Сообщества VK', 'Добавить сообщество'] },
  { name: 'settings-community', steps: ['Ещё', 'Сообщества VK', townCard, 'Как получить ключ'] },
  {
    name: 'settings-watermark',
    steps: ['Ещё', 'Сообщества VK', townCard, watermark, down],
  },
  { name: 'settings-publishing', steps: ['Ещё', 'Публикация'] },
  {
    name: 'settings-publishing-links',
    steps: [
      'Ещё',
      'Публикация',
      (page) => page.getByRole('switch', { name: 'UTM-метки' }).click(),
      down,
    ],
  },
  { name: 'settings-garage', steps: ['Ещё', row('Гараж')] },
  { name: 'settings-ai', steps: ['Ещё', row('ИИ')] },
  {
    name: 'settings-ai-retired',
    data: connectedAccount({ ai_provider: 'groq', ai_api_key_groq: 'gsk' }),
    steps: ['Ещё', row('ИИ')],
  },
  { name: 'settings-ord', steps: ['Ещё', 'Маркировка рекламы (ОРД)'] },
  { name: 'settings-tools', steps: ['Ещё', 'Инструменты'] },
  { name: 'settings-templates', steps: ['Ещё', 'Инструменты', 'Шаблоны'] },
  { name: 'settings-template', steps: ['Ещё', 'Инструменты', 'Шаблоны', 'Ищем дом'] },
  { name: 'settings-buttons', steps: ['Ещё', 'Инструменты', 'Кнопки под текстовым вводом'] },
  {
    name: 'settings-button',
    steps: ['Ещё', 'Инструменты', 'Кнопки под текстовым вводом', row('Вопрос')],
  },
  {
    name: 'settings-pairs',
    steps: ['Ещё', 'Инструменты', 'Кнопки под текстовым вводом', row('Замена')],
  },
  {
    name: 'settings-telegram',
    stage: 'src/settings/telegram/Telegram.stage.tsx',
    steps: ['Ещё', (page) => page.evaluate(() => dispatchEvent(new Event('telegram')))],
  },
  { name: 'settings-legal', steps: ['Ещё', 'Правовая информация'] },
  { name: 'composer-templates', steps: ['Гараж', 'Создать запись', 'Шаблоны'] },
  { name: 'settings-notifications', steps: ['Ещё', 'Уведомления'] },
  { name: 'settings-account', steps: ['Ещё', 'Аккаунт'] },
  { name: 'settings-account-delete', steps: ['Ещё', 'Аккаунт', 'Удалить аккаунт'] },
  { name: 'settings-account-reset', steps: ['Ещё', 'Аккаунт', 'Сбросить ВК и сообщества'] },
  { name: 'settings-appearance', steps: ['Ещё', 'Оформление'] },
  { name: 'settings-vk', steps: ['Ещё', 'Вход ВКонтакте'] },
  { name: 'settings-server', steps: ['Ещё', 'Вход ВКонтакте', holdLog, down] },
  { name: 'support', steps: ['Ещё', 'Поддержка'] },
  { name: 'support-write', steps: ['Ещё', 'Поддержка', 'Написать в приложении'] },
  { name: 'help', steps: ['Ещё', 'Справка'] },
  {
    name: 'help-search',
    steps: ['Ещё', 'Справка', 'Поиск по справке', type('Поиск по справке', 'таймер')],
  },
];
