import { connectedAccount } from '../../../service/demo/connectedAccount';
import { demoData } from '../../../service/demo/demoAccount';
import { down, type Screen, type } from '../Screen';

const store = ['Ещё', 'Парсеры', 'Магазин парсеров'];
/** Somebody of the staff who is the only customer too. */
const asStaff = { ...demoData(), role: 'superadmin', customers: [] };
const orders = ['Ещё', 'Инструменты', 'Заказы парсеров'];

export const storeScreens: Screen[] = [
  { name: 'store', steps: store },
  { name: 'store-orders', steps: [...store, down] },
  { name: 'store-none', steps: store, data: connectedAccount() },
  { name: 'store-chat', steps: [...store, 'Открыть переписку: Цены на рынке'] },
  {
    name: 'store-parser',
    steps: [
      ...['Ещё', 'Парсеры', 'Добавить парсер', type('Название *', 'Рынок'), 'Своё'],
      type('URL источника *', 'https://rynok39.ru'),
      'Город у моря',
      'Создать парсер',
    ],
  },
  { name: 'staff-orders', steps: orders, data: asStaff },
  { name: 'staff-new', steps: [...orders, 'Афиша филармонии'], data: asStaff },
  { name: 'staff-reject', steps: [...orders, 'Афиша филармонии', 'Отказать'], data: asStaff },
  {
    name: 'staff-deliver',
    steps: [...orders, 'Расписание электричек', 'Выдать парсер'],
    data: asStaff,
  },
  { name: 'staff-chat', steps: [...orders, 'Цены на рынке', down], data: asStaff },
  {
    name: 'staff-secret',
    steps: [...orders, 'Цены на рынке', /* The tab */ 'Тайно (я↔Claude)'],
    data: asStaff,
  },
];
