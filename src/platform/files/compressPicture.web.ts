import type { PickedFile } from '@/platform/files/pickedFile';

/** The browser's gallery doesn't compress either. */
export const compressPicture = async (picture: PickedFile): Promise<PickedFile> => picture;
