import { Directory, File, Paths } from 'expo-file-system';
import { shareAsync } from 'expo-sharing';
import { Share } from 'react-native';

export const SHARED_FOLDER = 'SharedText';

/** Android limits the data that all apps pass to each other at a time to one megabyte, so longer texts are files. */
const LONGEST_MESSAGE = 100_000;

/** Opens the system's share sheet with a text, or, when that is too long, with a file that holds it. */
export async function shareText(text: string, fileName: string, mimeType: string): Promise<void> {
  if (text.length <= LONGEST_MESSAGE) {
    await Share.share({ message: text, title: fileName });
    return;
  }
  const folder = new Directory(Paths.cache, SHARED_FOLDER);
  folder.create({ intermediates: true, idempotent: true });
  const file = new File(folder, fileName);
  await file.write(text);
  await shareAsync(file.uri, { mimeType, dialogTitle: fileName });
}
