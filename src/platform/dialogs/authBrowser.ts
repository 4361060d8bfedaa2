import { openAuthSessionAsync } from 'expo-web-browser';

/**
 * Opens a page in a browser above the app until it redirects to `returnUrl` or is closed. Resolves with how it
 * ended: "cancel" and "dismiss" mean closed, but on Android sometimes also that the page has redirected.
 */
export async function openAuthBrowser(url: string, returnUrl: string): Promise<string> {
  // In the app's own Android task, so that closing the browser leads back to the app.
  const { type } = await openAuthSessionAsync(url, returnUrl, { createTask: false });
  return type;
}
