export type FormFile = { uri: string; name: string; type: string };

/** Adds a local file to a multipart form. */
export async function appendFile(form: FormData, field: string, file: FormFile): Promise<void> {
  const { uri, name, type } = file;
  // React Native would send a file's `name` percent-encoded, and the service would show it so. Appended to the
  // field's name it is sent unchanged.
  const plainName = name.replace(/["\r\n]/g, encodeURIComponent);
  form.append(`${field}"; filename="${plainName}`, { uri, type } as unknown as Blob);
}
