import { toast } from '@/core/toast';
import { pickFromGallery, requestGalleryPermission } from '@/platform/files/imagePicker';
import type { PickedFile } from '@/platform/files/pickedFile';

export async function chooseFromGallery(
  media: 'images' | 'videos',
  limit: number,
  quality = 0.8,
): Promise<PickedFile[]> {
  if (await requestGalleryPermission())
    return pickFromGallery({ media, limit, quality, isForVk: true });
  toast.info('Разрешите доступ к галерее в настройках устройства');
  return [];
}
