/** The browser keeps them itself. */
export async function clearPictures(): Promise<void> {}
