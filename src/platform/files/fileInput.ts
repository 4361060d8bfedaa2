import type { PickedFile } from '@/platform/files/pickedFile';

/** The browser's own file dialog; none when it was dismissed. */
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
    // The fragment keeps the file's extension readable in the address, as on a phone.
    uri: `${URL.createObjectURL(file)}#${encodeURIComponent(file.name)}`,
    name: file.name,
    mimeType: file.type || undefined,
    size: file.size,
  };
}
