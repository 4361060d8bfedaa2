export type FormFile = { uri: string; name: string; type: string };

/** Adds a local file to a multipart form. */
export async function appendFile(form: FormData, field: string, file: FormFile): Promise<void> {
  // React Native's forms take a file by its address.
  form.append(field, file as unknown as Blob);
}
