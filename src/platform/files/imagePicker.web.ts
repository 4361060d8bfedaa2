import { chooseFiles } from '@/platform/files/fileInput';
import type { PickedFile } from '@/platform/files/pickedFile';
import type { GalleryOptions } from './imagePicker.ts';

export type { GalleryOptions };

export async function requestGalleryPermission(): Promise<boolean> {
  return true;
}

export async function pickFromGallery({
  media = 'images',
  limit = 1,
}: GalleryOptions = {}): Promise<PickedFile[]> {
  const files = await chooseFiles(media === 'images' ? 'image/*' : 'video/*', limit > 1);
  if (media === 'images') return files;
  return Promise.all(
    files.map(async (file) => ({ ...file, durationMs: await videoDuration(file.uri) })),
  );
}

function videoDuration(uri: string): Promise<number | undefined> {
  return new Promise((resolve) => {
    const video = document.createElement('video');
    video.preload = 'metadata';
    video.onloadedmetadata = () =>
      resolve(Number.isFinite(video.duration) ? video.duration * 1000 : undefined);
    video.onerror = () => resolve(undefined);
    video.src = uri;
  });
}
