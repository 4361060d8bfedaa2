import { Directory, File, Paths } from 'expo-file-system';

const folder = () => new Directory(Paths.document, 'kept');

/**
 * Stores a picked file for a draft, outside the cache, which the system may clear at any time. Returns its new
 * URI.
 */
export async function storeFile(id: string, uri: string): Promise<string> {
  folder().create({ intermediates: true, idempotent: true });
  const stored = new File(folder(), id);
  const file = new File(uri);
  // A file in the cache is the picker's copy and can be moved; any other one belongs to the user.
  if (uri.startsWith(Paths.cache.uri)) await file.move(stored);
  else await file.copy(stored);
  return new File(folder(), id).uri;
}

export async function findStoredFile(id: string): Promise<string | undefined> {
  const file = new File(folder(), id);
  return file.exists ? file.uri : undefined;
}

export async function deleteStoredFile(id: string): Promise<void> {
  const file = new File(folder(), id);
  if (file.exists) file.delete();
}

export async function getStoredFileIds(): Promise<string[]> {
  return folder().exists
    ? folder()
        .list()
        .map(({ name }) => name)
    : [];
}

/** A hash of the file's content, to recognise equal files. */
export async function hashFile(uri: string): Promise<string | undefined> {
  return `md5:${await new File(uri).digest('MD5')}`;
}
