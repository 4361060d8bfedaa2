const openStore = () => caches.open('kept-files');
const toCacheUrl = (id: string) => `/kept-files/${id}`;

export async function storeFile(id: string, uri: string): Promise<string> {
  const content = await (await fetch(uri)).blob();
  await (await openStore()).put(toCacheUrl(id), new Response(content));
  return uri;
}

export async function findStoredFile(id: string): Promise<string | undefined> {
  const stored = await (await openStore()).match(toCacheUrl(id));
  return stored && URL.createObjectURL(await stored.blob());
}

export async function deleteStoredFile(id: string): Promise<void> {
  await (await openStore()).delete(toCacheUrl(id));
}

export async function getStoredFileIds(): Promise<string[]> {
  const stored = await (await openStore()).keys();
  return stored.map(({ url }) => url.slice(url.lastIndexOf('/') + 1));
}

export async function hashFile(uri: string): Promise<string | undefined> {
  const content = await (await fetch(uri)).arrayBuffer();
  // The browser has no MD5. Any hash will do, since it is only compared with others of this device.
  const digest = new Uint8Array(await crypto.subtle.digest('SHA-256', content));
  return `sha256:${Array.from(digest, (byte) => byte.toString(16).padStart(2, '0')).join('')}`;
}
