/*
 * Fills a world with the demo account and the people around it. demoData gathers the records that
 * an account can be created with; createDemoAccount creates the accounts and then adds what needs
 * an existing one: greetings, pinned posts, drawn covers, a removed post and teams. Times are
 * mostly counted back from the present, so the data look recent whenever the demo is created.
 */
import { addItem, removeItem } from '../garage/garageItems';
import { drawCovers } from '../vk/cover';
import type { AccountData, World } from '../world';
import { demoBot, demoBotJournal } from './bots';
import { COAST, KITCHEN, RECIPES, TOWN } from './communities';
import { connectedAccount, connectedGroups } from './connectedAccount';
import { demoCover } from './cover';
import { hoursBefore } from './daytime';
import { demoGarage, demoQueue } from './garage';
import { demoGreetings } from './greetings';
import { demoBans, demoJournal, demoRules } from './guard';
import { demoOrders } from './orders';
import { demoOrdReports } from './ordReports';
import { demoParsers } from './parsers';
import { demoPinned } from './pinned';
import { sentPosts } from './sentPosts';
import { demoStories } from './stories';
import { demoTeams } from './teams';

/**
 * The password is used again for the colleague and both neighbours, so a change here changes their
 * sign-in too.
 */
export const demoSignIn = { email: 'demo@example.com', password: 'demo1234' };
/** One of the service's staff, who handle the orders of parsers. */
const staffSignIn = { email: 'staff@example.com', password: 'demo1234' };

/**
 * A function and not a constant, because the times are counted from the moment of the call.
 */
const notes = () => [
  { text: 'Спросить у Марины фото пирога для воскресного поста', created_at: hoursBefore(2) },
  {
    text: 'Идеи на неделю:\n— завтраки за 10 минут\n— что делать с кабачками\n— опрос про пиццу с ананасом',
    created_at: hoursBefore(20),
  },
  { text: 'Реклама посуды: среда, 1500 ₽', created_at: hoursBefore(50) },
];

/**
 * The order on the screen follows the order in this array: `sort_order` is the index, from 0 for
 * 'create_post' to 3 for 'switch_group'.
 */
const shortcuts = [
  { shortcut_type: 'create_post', label: 'Создать пост' },
  { shortcut_type: 'publish_next', label: 'Опубликовать следующий' },
  { shortcut_type: 'reach_calculator', label: 'Калькулятор охвата' },
  {
    shortcut_type: 'switch_group',
    label: 'Тёплая кухня',
    params: { group_id: String(KITCHEN), group_name: 'Тёплая кухня' },
  },
].map((shortcut, sort_order) => ({ ...shortcut, sort_order }));

const templates = [
  {
    title: 'Итоги недели',
    text: 'Итоги недели 🍽\n\nСамый обсуждаемый рецепт:\nСамый быстрый ужин:\n\nА что готовили вы?',
  },
  {
    title: 'Ищем дом',
    text: 'Знакомьтесь, это … 🐾\n\nВозраст:\nХарактер:\nПривит и стерилизован.\n\nНапишите нам в сообщения, если хотите познакомиться.',
  },
];

/**
 * The first two names are the placeholders in the text of the demo cover, {температура_моря} and
 * {ветер}. Rename them in both places, or the cover refers to a variable that the account lacks.
 */
const variables = [
  {
    name: 'температура_моря',
    source: 'narodmon',
    source_config: { sensor_id: 51001, sensor_name: 'Температура воды' },
    value: '6.4',
    unit: '°C',
    sensor_type: 1,
  },
  {
    name: 'ветер',
    source: 'narodmon',
    source_config: { sensor_id: 51003, sensor_name: 'Ветер у пирса' },
    value: '7',
    unit: 'м/с',
    sensor_type: 4,
  },
  { name: 'телефон_приюта', value: '8 (4012) 55-01-64' },
];

/**
 * Spread over the group of KITCHEN alone. For the other groups the condition gives `false`, and
 * spreading that adds no fields.
 */
const decorated = {
  hashtags: '#рецепты #тёплаякухня',
  watermark_enabled: true,
  watermark_text: 'Тёплая кухня',
};

/** Data of the demo account: something of every kind, for looking around. */
export function demoData(): AccountData {
  // Built once and used twice, so that the sent posts are made from the very items that stand in
  // the garage beside them. A second call to demoGarage() would give sentPosts a separate list.
  const garage = demoGarage();
  return {
    ...connectedAccount({
      groups: connectedGroups().map((group) => ({
        ...group,
        ...(group.group_id === String(KITCHEN) && decorated),
        ...(group.group_id === String(TOWN) && { bot_enabled: true, bot: demoBot() }),
        comment_guard: demoRules[group.group_id],
      })),
      ord_enabled: true,
      ord_api_token: 'demo',
      ord_self_org_inn: '390598765432',
      ord_self_org_name: 'Смирнова Анна Сергеевна',
      secretary_bot_enabled: true,
      secretary_bot_journal_enabled: true,
      ai_provider: 'proxyapi',
      ai_model: 'openai/gpt-4o-mini',
      ai_api_key_proxyapi: 'sk-demo',
      ai_custom_buttons: [
        { label: 'Вопрос', prompt: 'Добавь в конце вопрос к читателям', enabled: true },
      ],
      text_replacements: [{ find: '(с)', replace: '©' }],
      narodmon_api_key: 'aB3dE5fG7hJ9k',
      narodmon_device_ids: [12345],
    }),
    garage: [...garage, ...sentPosts(garage)],
    stories: demoStories(),
    cover: demoCover(),
    vkQueue: demoQueue(),
    notes: notes(),
    shortcuts,
    templates,
    variables,
    parsers: demoParsers(),
    orders: demoOrders(),
    ordersAreAnswered: true,
    bans: demoBans(),
    guardEvents: demoJournal(),
    botJournal: demoBotJournal(),
    ordReports: demoOrdReports(),
    deletion: { ad_timers: 2, payments: 3 },
  };
}

/** Accepts every invitation to a team after a few seconds. */
const colleague = {
  name: 'Марина Ковалёва',
  email: 'marina@example.com',
  password: demoSignIn.password,
  data: { acceptsInvitations: true },
};

/** An editor of the demo account's team, and the owner of another one, who invites it. */
const neighbours = [
  { name: 'Денис Котов', email: 'denis@example.com' },
  {
    name: 'Олег Титов',
    email: 'oleg@example.com',
    data: connectedAccount({
      groups: [
        { group_id: String(COAST), display_name: 'Побережье сегодня' },
        { group_id: String(RECIPES), display_name: 'Рецепты без спешки' },
      ],
    }),
  },
];

/**
 * Returns the main account, not those of the colleague, the staff or the neighbours. The colleague
 * is created first, so that person is already in the world when the teams are set up at the end.
 */
export function createDemoAccount(world: World) {
  world.createAccount(colleague);
  const account = world.createAccount({
    name: 'Анна Смирнова',
    ...demoSignIn,
    data: demoData(),
  });
  // The role stands beside `settings`, not within them, so it is added after the spread and not
  // passed to connectedAccount.
  world.createAccount({
    name: 'Ольга Васильева',
    ...staffSignIn,
    data: { ...connectedAccount(), role: 'superadmin' },
  });
  // From here on the helpers work on the account itself, which is why they come after its creation
  // and not in demoData.
  demoGreetings(account);
  demoPinned(account);
  drawCovers(world, account);
  const post_text = 'Потерялась варежка, левая, красная. Нашлась!';
  // The post goes through the garage's own adding and removing, one right after the other;
  // removeItem takes what addItem returns, so the inner call has to run first.
  removeItem(account, addItem(account, { post_text, target_group: String(TOWN) }));
  // The order of `neighbours` matters: the first becomes the editor in the demo account's team,
  // the second the owner of the team that invites it.
  const [editor, host] = neighbours.map((each) =>
    world.createAccount({ ...each, password: demoSignIn.password }),
  );
  // Both exist as long as `neighbours` has two entries. With fewer, the teams are left out and the
  // account is still returned.
  if (editor && host) demoTeams(world, account, editor, host);
  return account;
}
