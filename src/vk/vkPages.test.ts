import { WallPostSchema } from '@/records/vk/vk';
import { getAuthorInfo } from './authors';
import { mergeVkPages, readVkPage } from './vkPages';
import { getPostKey } from './wallPost';

const page = (reply: unknown, offset = 0) =>
  readVkPage(reply, WallPostSchema, { offset, size: 20 });

test('a post that moved on between two pages is listed once, and an unreadable one not at all', () => {
  const [moved, other] = [7, 6].map((id) => ({ id, owner_id: -1, text: null }));
  const pages = [
    page({ count: 3, items: [moved, { id: 'x' }, null], profiles: [{ id: 5, first_name: 'Ева' }] }),
    page({ count: 3, items: [moved, other], groups: [{ id: 1, name: 'Афиша' }] }, 20),
  ];
  const { items, authors } = mergeVkPages(pages, getPostKey);
  expect(items.map(({ id }) => id)).toEqual([7, 6]);
  expect([5, -1, 9, -9].map((id) => getAuthorInfo(id, authors).name)).toEqual([
    'Ева',
    'Афиша',
    'id9',
    'club9',
  ]);
});

test.each([undefined, '<html></html>', {}])('%p is no empty wall', (reply) => {
  expect(() => page(reply)).toThrow('ВКонтакте ответил непонятно');
});

test('a wall of which nothing can be read is no empty one, but its last page may be', () => {
  const reply = { count: 21, items: [{ id: 'x' }] };
  expect(() => page(reply)).toThrow('Unreadable reply');
  expect(page(reply, 20).items).toEqual([]);
});
