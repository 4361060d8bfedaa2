import { Directory, File, Paths } from 'expo-file-system';

const folder = () => new Directory(Paths.document, 'kept');

/** Brings a picked file out of the cache, which the system may clear at any time; returns its address. */
export async function keepFile(id: string, uri: string): Promise<string> {
  folder().create({ intermediates: true, idempotent: true });
  const kept = new File(folder(), id);
  const file = new File(uri);
  // A picker's own copy need not be there twice; anything else belongs to the user.
  if (uri.startsWith(Paths.cache.uri)) await file.move(kept);
  else await file.copy(kept);
  return new File(folder(), id).uri;
}

export async function findKeptFile(id: string): Promise<string | undefined> {
  const file = new File(folder(), id);
  return file.exists ? file.uri : undefined;
}

export async function deleteKeptFile(id: string): Promise<void> {
  const file = new File(folder(), id);
  if (file.exists) file.delete();
}

export async function keptFileIds(): Promise<string[]> {
  return folder().exists
    ? folder()
        .list()
        .map(({ name }) => name)
    : [];
}

/** The same for equal contents. */
export async function fileDigest(uri: string): Promise<string | undefined> {
  return `md5:${await new File(uri).digest('MD5')}`;
}
