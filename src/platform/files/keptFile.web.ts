const openStore = () => caches.open('kept-files');
const addressOf = (id: string) => `/kept-files/${id}`;

export async function keepFile(id: string, uri: string): Promise<string> {
  const content = await (await fetch(uri)).blob();
  await (await openStore()).put(addressOf(id), new Response(content));
  return uri;
}

export async function findKeptFile(id: string): Promise<string | undefined> {
  const kept = await (await openStore()).match(addressOf(id));
  return kept && URL.createObjectURL(await kept.blob());
}

export async function deleteKeptFile(id: string): Promise<void> {
  await (await openStore()).delete(addressOf(id));
}

export async function keptFileIds(): Promise<string[]> {
  const kept = await (await openStore()).keys();
  return kept.map(({ url }) => url.slice(url.lastIndexOf('/') + 1));
}

export async function fileDigest(uri: string): Promise<string | undefined> {
  const content = await (await fetch(uri)).arrayBuffer();
  // The browser has no MD5; any digest tells equal files.
  const digest = new Uint8Array(await crypto.subtle.digest('SHA-256', content));
  return `sha256:${Array.from(digest, (byte) => byte.toString(16).padStart(2, '0')).join('')}`;
}
