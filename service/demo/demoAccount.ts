import type { World } from '../world';
import { connectedAccount } from './connectedAccount';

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

/** The account of `npm start`, with enough in it to look around. */
export function createDemoAccount(world: World) {
  const data = {
    ...connectedAccount({ ord_enabled: true, secretary_bot_enabled: true }),
    notes,
    templates,
  };
  world.createAccount({ name: 'Анна Смирнова', ...demoSignIn, data });
}
