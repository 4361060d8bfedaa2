import type { AccountData, World } from '../world';
import { connectedAccount } from './connectedAccount';
import { demoGarage, demoQueue } from './garage';
import { demoParsers } from './parsers';

export const demoSignIn = { email: 'demo@example.com', password: 'demo1234' };

const notes = [
  'Спросить у Марины фото пирога для воскресного поста',
  'Идеи на неделю:\n— завтраки за 10 минут\n— что делать с кабачками\n— опрос про пиццу с ананасом',
  'Реклама посуды: среда, 1500 ₽',
].map((text) => ({ text }));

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

/** Something of everything, for whoever wants to look around. */
export const demoData = (): AccountData => ({
  ...connectedAccount({
    ord_enabled: true,
    ord_api_token: 'demo',
    ord_self_org_inn: '390598765432',
    ord_self_org_name: 'Смирнова Анна Сергеевна',
    secretary_bot_enabled: true,
    ai_provider: 'proxyapi',
    ai_model: 'openai/gpt-4o-mini',
    ai_api_key_proxyapi: 'sk-demo',
    ai_custom_buttons: [
      { label: 'Вопрос', prompt: 'Добавь в конце вопрос к читателям', enabled: true },
    ],
    text_replacements: [{ find: '(с)', replace: '©' }],
  }),
  garage: demoGarage(),
  vkQueue: demoQueue(),
  notes,
  templates,
  parsers: demoParsers(),
  deletion: { ad_timers: 2, ord_reports_open: 1, payments: 3 },
});

export const createDemoAccount = (world: World) =>
  world.createAccount({ name: 'Анна Смирнова', ...demoSignIn, data: demoData() });
