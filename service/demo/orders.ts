import type { InitialOrder } from '../parsers/orders';
import { picture } from '../pictures/pictures';

/** One in each status, the newest first. */
export const demoOrders = (): InitialOrder[] => [
  {
    title: 'Афиша филармонии',
    source_url: 'https://philharmonic-svetlogorsk.ru/afisha',
    request_details: 'Концерты на месяц вперёд с датой и ценой. Публиковать в «Городе у моря».',
    status: 'requested',
    unread_client: 1,
    client: [
      { sender: 'client', text: 'Здравствуйте! Афиша меняется по понедельникам, это важно?' },
    ],
  },
  {
    title: 'Цены на рынке',
    source_url: 'https://rynok39.ru/prices',
    request_details: 'Раз в неделю: сколько стоят овощи и рыба.',
    status: 'accepted',
    unread: 2,
    ai_autopilot: true,
    client: [
      { sender: 'client', text: 'Можно только рыбу и овощи, без мяса?' },
      { sender: 'ai', text: 'Да, оставим эти два раздела. Фотографии товаров нужны?' },
      { sender: 'client', text: 'Нужны, вот такие' },
      { sender: 'client', image_path: picture('soup', 4) },
      { sender: 'ai', text: 'Отлично, так и сделаем.' },
      {
        sender: 'staff',
        text: 'Берёмся. Оплатить можно в личном кабинете: https://example.com/pay',
      },
    ],
    control: [
      { sender: 'staff', text: 'Скидку не обещай, срок — три дня.' },
      { sender: 'ai', text: 'Понял: без скидки, три дня.' },
    ],
  },
  {
    title: 'Расписание электричек',
    source_url: 'https://poezda-more.ru/raspisanie',
    request_details: 'Изменения в расписании Светлогорск — Калининград, сразу в ленту города.',
    status: 'paid',
    client: [
      { sender: 'client', text: 'Оплатили. Когда ждать?' },
      { sender: 'staff', text: 'Спасибо! Завтра к вечеру будет готово.' },
    ],
  },
  {
    title: 'Новости приюта «Хвостик»',
    source_url: 'https://hvostik.example.com/news',
    request_details: 'Новые животные, которые ищут дом: фото, возраст, характер.',
    status: 'active',
    client: [
      { sender: 'staff', text: 'Парсер готов и уже стоит среди ваших. Проверьте расписание.' },
      { sender: 'staff', image_path: picture('dog', 2) },
      { sender: 'client', text: 'Работает, спасибо!' },
    ],
  },
  {
    source_url: 'https://gazeta-poberezhie.ru',
    request_details: 'Все статьи целиком.',
    status: 'rejected',
    admin_comment:
      'Газета запрещает перепечатку целых статей. Можем собирать заголовки со ссылками.',
    client: [{ sender: 'client', text: 'А если со ссылкой на источник?' }],
  },
  {
    title: 'Погода на пляже',
    source_url: 'https://pogoda-na-plyazhe.ru',
    request_details: 'Температура воды по утрам.',
    status: 'cancelled',
  },
];
