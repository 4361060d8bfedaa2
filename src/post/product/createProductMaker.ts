import { isCancel } from 'axios';
import { isOutcomeUnknown } from '@/core/api/writeOutcome';
import { quoteName } from '@/core/community/communityNames';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { toast } from '@/core/toast';
import {
  isPhotoPending,
  MAX_PRODUCT_PHOTOS,
  type ProductForm,
  type ProductPhoto,
  toNewProduct,
} from '@/drafts/media/productForm';
import { appendFile } from '@/platform/files/formFile';
import type { PickedFile } from '@/platform/files/pickedFile';
import type { PostAttachment } from '@/records/posts/postFields';
import { showConfirm } from '@/ui/showConfirm';
import type { PostCommunity } from '../media/CommunityApi';
import { copyFile } from '../media/copyFile';
import { untilReached } from '../media/untilReached';

type Host = {
  form: () => ProductForm | undefined;
  change: (form: ProductForm | undefined) => void;
  community: () => PostCommunity | undefined;
  /** False once the post is closed or no longer this user's: late replies are dropped. */
  isCurrent: () => boolean;
  /** Stores the form on the device now. */
  flush: () => Promise<void>;
  /** Deletes the stored file of a photo. */
  deleteCopy: (id: string) => void;
};

export type ProductMaker = ReturnType<typeof createProductMaker>;

/** Uploads the photos of a product while its form is filled in, and creates the product. */
export function createProductMaker(host: Host) {
  let isUploading = false;
  /** Name of a product whose outcome is unknown: typing it again could create it twice, so the user is asked. */
  let unconfirmedName: string | undefined;
  const groupId = () => host.community()?.groupId ?? '';
  const photos = () => host.form()?.photos ?? [];

  function changePhoto(id: string, change: Partial<ProductPhoto>) {
    const form = host.form();
    if (!form || !host.isCurrent()) return;
    const changed = form.photos.map((photo) => (photo.id === id ? { ...photo, ...change } : photo));
    host.change({ ...form, photos: changed });
  }

  /** One at a time, because VK sorts the photos by arrival. */
  async function uploadPhotos() {
    if (isUploading) return;
    isUploading = true;
    const next = () => photos().find((photo) => isPhotoPending(photo, groupId()));
    for (let photo = next(); photo && host.isCurrent(); photo = next()) await upload(photo);
    isUploading = false;
  }

  async function upload({ id, file }: ProductPhoto) {
    const index = photos().findIndex((photo) => photo.id === id);
    const community = groupId();
    try {
      const body = new FormData();
      const name = file.name || 'photo.jpg';
      await appendFile(body, 'file', { uri: file.uri, name, type: getMimeType(name, file) });
      const api = host.community()?.api;
      if (!api) throw new Error('Нет активной группы');
      const options = {
        groupId: community,
        isMain: index === 0,
        isStillWanted: () => host.isCurrent() && photos().some((photo) => photo.id === id),
      };
      const reply = await untilReached((config) =>
        api.marketUploadPhoto(body, { ...config, ...options }),
      );
      changePhoto(id, { uploaded: { id: reply.photo_id, groupId: community } });
    } catch (error) {
      const reason = isCancel(error) ? 'Загрузка прервана' : extractErrorMessage(error);
      changePhoto(id, { error: reason, uploaded: undefined });
      if (!isCancel(error) && host.isCurrent()) toast.error(`Фото ${index + 1}: ${reason}`);
    }
  }

  return {
    uploadPhotos,

    async addPhotos(picked: PickedFile[]) {
      const copies = await Promise.all(picked.slice(0, MAX_PRODUCT_PHOTOS).map(copyFile));
      const form = host.form();
      const free = MAX_PRODUCT_PHOTOS - photos().length;
      const taken = form && host.isCurrent() ? copies.slice(0, free) : [];
      for (const { id } of copies.slice(taken.length)) host.deleteCopy(id);
      if (!form || !host.isCurrent()) return;
      if (taken.length < picked.length) toast.info(`Максимум ${MAX_PRODUCT_PHOTOS} фото`);
      host.change({ ...form, photos: [...form.photos, ...taken] });
      void uploadPhotos();
    },

    retryPhoto(id: string) {
      changePhoto(id, { error: undefined });
      void uploadPhotos();
    },

    removePhoto(id: string) {
      const form = host.form();
      if (!form) return;
      host.change({ ...form, photos: form.photos.filter((photo) => photo.id !== id) });
      host.deleteCopy(id);
    },

    /** Closes the form after the product was created or given up. */
    clear() {
      const left = photos();
      host.change(undefined);
      for (const { id } of left) host.deleteCopy(id);
    },

    /** Creates the product and returns it as an attachment; undefined if the user has cancelled. */
    async make(): Promise<PostAttachment | undefined> {
      const form = host.form();
      const product = form && toNewProduct(form, groupId());
      const api = host.community()?.api;
      if (!product || !api) return undefined;
      const mayExist = form.isAsked || product.name === unconfirmedName;
      if (mayExist && !(await confirmAnother(product.name))) return undefined;
      // Stored first: if the app is killed before the reply, the next start knows that a request was sent.
      host.change({ ...form, isAsked: true });
      await host.flush();
      try {
        const { vk_ref, name, price } = await api.marketCreate(product);
        const title = `${name || product.name} — ${price ?? product.price} ₽`;
        return { type: 'market', vk_ref, title };
      } catch (error) {
        if (isCancel(error)) throw error;
        if (isOutcomeUnknown(error)) {
          unconfirmedName = product.name;
          throw new Error(UNKNOWN);
        }
        // Restores `isAsked` as it was before: an earlier attempt can still be open.
        if (host.isCurrent()) host.change(form);
        throw error;
      }
    },
  };
}

const UNKNOWN =
  'Ответ не пришёл: товар мог уже появиться в сообществе. Проверьте его товары во ВКонтакте';

/** The service can't tell whether the first one exists, so the user has to look. */
const confirmAnother = (name: string) =>
  showConfirm({
    title: 'Создать ещё один товар?',
    message: `Неизвестно, создан ли товар ${quoteName(name)} в прошлый раз: ответ не пришёл. Проверьте товары сообщества во ВКонтакте, чтобы он не появился дважды.`,
    yes: 'Создать',
  });

function getMimeType(name: string, { mimeType }: PickedFile): string {
  const ending = /\.(png|webp)$/i.exec(name)?.[1]?.toLowerCase() ?? 'jpeg';
  return mimeType ?? `image/${ending}`;
}
