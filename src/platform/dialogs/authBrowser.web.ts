/** Opens a new window, because a page can't open a browser above itself. */
export async function openAuthBrowser(url: string, _returnUrl: string): Promise<string> {
  const opened = window.open(url, '_blank');
  if (!opened) throw new Error('The browser refused to open a window');
  return new Promise((resolve) => {
    const timer = setInterval(() => {
      if (!opened.closed) return;
      clearInterval(timer);
      resolve('dismiss');
    }, 200);
  });
}
