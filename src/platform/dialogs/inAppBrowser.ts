import { openBrowserAsync } from 'expo-web-browser';

/** Opens a web page in a browser above the app. */
export async function openInAppBrowser(url: string): Promise<void> {
  // In the app's own Android task, so that closing the browser leads back to the app.
  await openBrowserAsync(url, { createTask: false });
}
