import { defaultServiceAddress, readOwnBackend, readServerOverride } from './serviceAddress';

let mediaBase: string | undefined;
let generation = 0;

/** Finds the server that pictures and files are loaded from, so that `resolveUrl` needn't wait. */
export async function initResolveUrl(): Promise<void> {
  const asked = generation;
  const found =
    (await readServerOverride()).url ||
    (await readOwnBackend({ portNeeded: false })) ||
    defaultServiceAddress;
  if (asked === generation) mediaBase = found;
}

export function invalidateResolveUrl(): void {
  generation += 1;
  mediaBase = undefined;
  void initResolveUrl();
}

/** The full URL of a picture or file. The service names most of them by a path only. */
export function resolveUrl(path: string | null | undefined): string | undefined {
  if (!path) return undefined;
  if (/^https?:\/\//.test(path)) return path;
  return (mediaBase ?? defaultServiceAddress) + path;
}
