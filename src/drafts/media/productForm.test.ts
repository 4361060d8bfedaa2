/*
 * Checks which typed prices are accepted, and when a form with photos can become a product.
 */
import { newProductForm, parsePrice, toNewProduct } from './productForm';

test.each([
  ['1 500,50', 1500.5],
  ['1\u00A0500', 1500],
  ['12.5', 12.5],
  ['0', undefined],
  ['-5', undefined],
  ['12 руб', undefined],
  ['1.500', undefined],
  ['', undefined],
])('the price "%s" is %s', (typed, price) => {
  expect(parsePrice(typed)).toBe(price);
});

test('a product waits for its photos, and takes only those of its own community along', () => {
  const form = { ...newProductForm(), name: 'Каравай ', price: '450', categoryId: 5 };
  const photo = { id: 'a', file: { uri: 'a' }, uploaded: { id: 7, groupId: '1' } };
  expect(toNewProduct({ ...form, photos: [photo] }, '1')).toMatchObject({
    name: 'Каравай',
    description: null,
    photo_ids: [7],
  });
  // The upload belongs to community 1, so for community 2 the photo is still pending and holds the
  // product back.
  expect(toNewProduct({ ...form, photos: [photo] }, '2')).toBeUndefined();
  const failed = { ...photo, uploaded: undefined, error: 'Файл слишком большой' };
  // An error ends the wait: the photo is left out, and the empty list becomes null.
  expect(toNewProduct({ ...form, photos: [failed] }, '1')).toMatchObject({ photo_ids: null });
});
