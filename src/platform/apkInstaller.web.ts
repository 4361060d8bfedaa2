const loaded = new Map<string, string>();

export const canInstallApks = (): boolean => true;

export const requestInstallPermission = (): void => {};

export async function downloadApk(address: string, name: string): Promise<void> {
  const reply = await fetch(address);
  if (!reply.ok) throw new Error(`response has status: ${reply.status}`);
  loaded.set(name, URL.createObjectURL(await reply.blob()));
}

export async function deleteApk(name: string): Promise<void> {
  URL.revokeObjectURL(loaded.get(name) ?? '');
  loaded.delete(name);
}

/** Checks only for a zip file, because a browser can't read packages. */
export async function isOwnApk(name: string): Promise<boolean> {
  const content = await (await fetch(loaded.get(name) ?? '')).blob();
  return (await content.slice(0, 2).text()) === 'PK';
}

/** Saves the package to the user's downloads. */
export async function openApk(name: string): Promise<void> {
  const link = document.createElement('a');
  link.href = loaded.get(name) ?? '';
  link.download = name;
  link.click();
}
