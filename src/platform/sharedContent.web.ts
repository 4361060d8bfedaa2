import type { SharedContentItem } from './sharedContent.ts';

export type { SharedContentItem };

declare global {
  /** Simulates another app: set this, then bring the page to the front. */
  var sharedContent: SharedContentItem[] | undefined;
}

export async function getSharedContent(): Promise<SharedContentItem[]> {
  return globalThis.sharedContent ?? [];
}

export function clearSharedContent(taken: SharedContentItem[]): void {
  for (const { contentUri } of taken) {
    if (contentUri) URL.revokeObjectURL(contentUri);
  }
  if (globalThis.sharedContent === taken) globalThis.sharedContent = undefined;
}
