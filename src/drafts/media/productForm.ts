import type { PickedFile } from '@/platform/files/pickedFile';

export type ProductPhoto = {
  id: string;
  file: PickedFile;
  /** VK stores the photo for the products of one community. */
  uploaded?: { id: number; groupId: string };
  error?: string;
};

/** A product that is being typed. */
export type ProductForm = {
  name: string;
  description: string;
  price: string;
  /** Set by the app to the first category of the list until the user chooses another. */
  categoryId?: number;
  photos: ProductPhoto[];
  /** The request that creates it had an unknown outcome: the product may be on sale already. */
  isAsked?: boolean;
};

export const MAX_PRODUCT_PHOTOS = 5;

export const newProductForm = (): ProductForm => ({
  name: '',
  description: '',
  price: '',
  photos: [],
});

export const isBlankProduct = ({ name, description, price, photos, isAsked }: ProductForm) =>
  !`${name}${description}${price}`.trim() && photos.length === 0 && !isAsked;

/** "1 500,50" is 1500.5; undefined when the text isn't a price. */
export function parsePrice(typed: string): number | undefined {
  const text = typed.replace(/\s/g, '').replace(',', '.');
  const price = Number(text);
  // No third digit after the point: "1.500" means 1500, not 1.5.
  return /^\d+(\.\d{1,2})?$/.test(text) && price > 0 ? price : undefined;
}

/** True while the photo must still be uploaded for this community. */
export const isPhotoPending = ({ uploaded, error }: ProductPhoto, groupId: string) =>
  !error && uploaded?.groupId !== groupId;

/** The product to create; undefined while something is missing or being uploaded. */
export function toNewProduct(form: ProductForm, groupId: string) {
  const name = form.name.trim();
  const price = parsePrice(form.price);
  const isUploading = form.photos.some((photo) => isPhotoPending(photo, groupId));
  if (!name || !price || form.categoryId === undefined || isUploading) return undefined;
  const photos = form.photos.flatMap(({ uploaded }) =>
    uploaded?.groupId === groupId ? uploaded.id : [],
  );
  return {
    group_id: groupId,
    name,
    description: form.description.trim() || null,
    price,
    currency: 'RUB',
    category_id: form.categoryId,
    photo_ids: photos.length > 0 ? photos : null,
  };
}
