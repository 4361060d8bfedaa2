import type { PickedFile } from '@/platform/files/pickedFile';

export type ProductPhoto = {
  id: string;
  file: PickedFile;
  /** VK keeps it for the goods of one community. */
  uploaded?: { id: number; groupId: string };
  error?: string;
};

/** A product as far as it is typed. */
export type ProductForm = {
  name: string;
  description: string;
  price: string;
  /** The first one of the list, until another is chosen. */
  categoryId?: number;
  photos: ProductPhoto[];
  /** The service was asked to make it, and nobody knows whether it has: it may be on sale. */
  isAsked?: boolean;
};

export const MAX_PRODUCT_PHOTOS = 5;

export const newProductForm = (): ProductForm => ({
  name: '',
  description: '',
  price: '',
  photos: [],
});

/** Nothing in it that anybody would miss. */
export const isBlankProduct = ({ name, description, price, photos, isAsked }: ProductForm) =>
  !`${name}${description}${price}`.trim() && photos.length === 0 && !isAsked;

/** "1 500,50" is 1500.5; none for what is no price as a whole. */
export function priceOf(typed: string): number | undefined {
  const text = typed.replace(/\s/g, '').replace(',', '.');
  const price = Number(text);
  // Three digits behind the point would be thousands that somebody has set apart by a point.
  return /^\d+(\.\d{1,2})?$/.test(text) && price > 0 ? price : undefined;
}

/** Still to be uploaded for this community. */
export const isWaiting = ({ uploaded, error }: ProductPhoto, groupId: string) =>
  !error && uploaded?.groupId !== groupId;

/** The product that the form describes; none while something is missing or on its way. */
export function productOf(form: ProductForm, groupId: string) {
  const name = form.name.trim();
  const price = priceOf(form.price);
  const isUploading = form.photos.some((photo) => isWaiting(photo, groupId));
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
