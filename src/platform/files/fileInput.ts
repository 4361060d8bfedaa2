import type { PickedFile } from '@/platform/files/pickedFile';

/** Opens the browser's file dialog; resolves with an empty list when it is dismissed. */
export function chooseFiles(accept: string, multiple: boolean): Promise<PickedFile[]> {
  return new Promise((resolve) => {
    const input = document.createElement('input');
    input.type = 'file';
    input.accept = accept;
    input.multiple = multiple;
    input.oncancel = () => resolve([]);
    input.onchange = () => resolve([...(input.files ?? [])].map(toPickedFile));
    input.click();
  });
}

function toPickedFile(file: File): PickedFile {
  return {
    // The name as a fragment, because the app reads the file's extension from its URL.
    uri: `${URL.createObjectURL(file)}#${encodeURIComponent(file.name)}`,
    name: file.name,
    mimeType: file.type || undefined,
    size: file.size,
  };
}
