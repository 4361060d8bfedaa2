import { File, Paths } from 'expo-file-system';

/** Reads a text file from the app's documents folder; undefined when there is none. */
export async function readTextFile(name: string): Promise<string | undefined> {
  const file = new File(Paths.document, name);
  return file.exists ? file.text() : undefined;
}

export async function writeTextFile(name: string, text: string): Promise<void> {
  await new File(Paths.document, name).write(text);
}
