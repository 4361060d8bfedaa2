import { openAuthSessionAsync } from 'expo-web-browser';

/**
 * Opens a page above the app until it leads to `returnUrl` or is closed, and tells how it ended:
 * "cancel" and "dismiss" mean closed. Android may say so too although the page led back.
 */
export async function openAuthBrowser(url: string, returnUrl: string): Promise<string> {
  // In the app's own task, so that the way home from the browser is the app.
  const { type } = await openAuthSessionAsync(url, returnUrl, { createTask: false });
  return type;
}
