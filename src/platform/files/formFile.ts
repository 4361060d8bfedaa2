export type FormFile = { uri: string; name: string; type: string };

/** Adds a local file to a multipart form. */
export async function appendFile(form: FormData, field: string, file: FormFile): Promise<void> {
  const { uri, name, type } = file;
  // React Native's forms take a file by its address. Given its name too, they would send it
  // percent-encoded, and the service would show it so; behind the field's name it goes out as it is.
  const plainName = name.replace(/["\r\n]/g, encodeURIComponent);
  form.append(`${field}"; filename="${plainName}`, { uri, type } as unknown as Blob);
}
