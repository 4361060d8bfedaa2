import { useQuery, useQueryClient } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import { validateListReply, validateReply } from '@/core/api/validateReply';
import { verifyWrite } from '@/core/api/writeOutcome';
import { tellError } from '@/core/errors/tellError';
import { toast } from '@/core/toast';
import { appendFile } from '@/platform/files/formFile';
import { pickFromGallery } from '@/platform/files/imagePicker';
import type { PickedFile } from '@/platform/files/pickedFile';
import { withIdleTimeout } from '@/post/media/withIdleTimeout';
import { recordReader } from '@/records/recordReader';
import { useBusy } from '@/ui/useBusy';
import { createPlacement } from './coverDesign';
import type { CoverForm } from './useCoverForm';

/** A picture that the account has uploaded, for the covers of all its communities. */
export type GallerySticker = {
  sticker_id: string;
  /** A PNG. */
  image_b64: string;
};

const galleryKey = ['cover-stickers'];

const readSticker = recordReader<GallerySticker>(({ sticker_id }) => sticker_id, {
  sticker_id: (id) => id as string,
  image_b64: '',
});

const fetchGallery = async () =>
  validateListReply((await api.get('/vk/cover/stickers')).data?.stickers, readSticker);

/** The account's stickers. */
export function useStickerGallery() {
  const client = useQueryClient();
  const { data: stickers = [] } = useQuery({
    queryKey: galleryKey,
    queryFn: fetchGallery,
    staleTime: 0,
    meta: { silent: true },
  });
  return {
    stickers,
    /** When that fails, the sticker stays in the gallery. */
    remove: (id: string) =>
      api
        .delete(`/vk/cover/sticker/${id}`)
        .catch(() => {})
        .then(() => client.invalidateQueries({ queryKey: galleryKey })),
  };
}

async function uploadSticker({ uri, mimeType = 'image/png' }: PickedFile): Promise<string> {
  const findNew = async (known: readonly string[] = []) =>
    (await fetchGallery()).map(({ sticker_id }) => sticker_id).filter((id) => !known.includes(id));
  const known = await findNew();
  const form = new FormData();
  await appendFile(form, 'file', { uri, name: 'sticker.png', type: mimeType });
  const headers = { 'Content-Type': 'multipart/form-data' };
  return verifyWrite(
    withIdleTimeout(60_000, { headers }, (config) =>
      api.post('/vk/cover/sticker', form, config),
    ).then(({ data }) => validateReply(data, readSticker).sticker_id),
    async () => (await findNew(known))[0],
  );
}

/** Uploads a picture that the user picks, and places it on the cover of `form`, whatever is on screen by then. */
export function useStickerUpload(form: CoverForm) {
  const client = useQueryClient();
  const uploading = useBusy();

  async function upload() {
    const [file] = await pickFromGallery({ quality: 0.9, crop: true });
    if (!file) return;
    // After a failure too: the sticker may have arrived.
    const id = await uploadSticker(file).finally(() =>
      client.invalidateQueries({ queryKey: galleryKey }),
    );
    toast.success('Стикер загружен');
    form.change({ stickers: [...form.store.getState().stickers, createPlacement(id)] });
  }

  return {
    // Also while the phone's gallery is open, so that the editor stays with its community.
    isUploading: uploading.isBusy,
    upload: () => uploading.run(upload, (error) => tellError(error, 'Стикер не загружен')),
  };
}
