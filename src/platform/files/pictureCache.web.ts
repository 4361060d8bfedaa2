/** The browser manages its own cache. */
export async function clearPictures(): Promise<void> {}
