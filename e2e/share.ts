/*
 * Puts the items into the page's sharedContent and only then fires visibilitychange, so that a
 * listener finds them already there.
 */
import type { Page } from '@playwright/test';

type Shared = { text?: string; weblink?: string; picture?: string };

/** Another app shares something, which brings this one to the front. */
export async function share(page: Page, ...items: Shared[]) {
  await page.evaluate(async (shared) => {
    globalThis.sharedContent = await Promise.all(
      shared.map(async ({ picture, ...item }) => {
        if (!picture) return { ...item, source: JSON.stringify(item) };
        // The blob URL made from this belongs to the current document, so it stops resolving after
        // a reload.
        const content = await (await fetch(picture)).blob();
        const contentUri = URL.createObjectURL(content);
        return { contentUri, mimeType: content.type, name: 'shared.svg', source: picture };
      }),
    );
    document.dispatchEvent(new Event('visibilitychange'));
  }, items);
}
