export async function openInAppBrowser(url: string): Promise<void> {
  if (!window.open(url, '_blank')) throw new Error('The browser refused to open a window');
}
