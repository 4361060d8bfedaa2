import type { FormFile } from './formFile.ts';

export type { FormFile };

export async function appendFile(form: FormData, field: string, file: FormFile): Promise<void> {
  const content = await (await fetch(file.uri)).blob();
  form.append(field, new File([content], file.name, { type: file.type }));
}
