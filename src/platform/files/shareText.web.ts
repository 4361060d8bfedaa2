/** Downloads the text as a file, because few browsers can share. */
export async function shareText(text: string, fileName: string, mimeType: string): Promise<void> {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(new Blob([text], { type: mimeType }));
  link.download = fileName;
  link.click();
  URL.revokeObjectURL(link.href);
}
