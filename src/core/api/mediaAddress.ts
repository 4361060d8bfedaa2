import { defaultServiceAddress, readOwnBackend, readServerOverride } from './serviceAddress';

let mediaBase: string | undefined;
let generation = 0;

/** Looks up where pictures and files come from. */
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

/** The full address of a picture or file that the service names by its path. */
export function resolveUrl(path: string | null | undefined): string | undefined {
  if (!path) return undefined;
  if (/^https?:\/\//.test(path)) return path;
  return (mediaBase ?? defaultServiceAddress) + path;
}
