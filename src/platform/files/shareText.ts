import { Directory, File, Paths } from 'expo-file-system';
import { shareAsync } from 'expo-sharing';
import { Share } from 'react-native';

export const SHARED_FOLDER = 'SharedText';

/** Android hands a text over in one piece, which may have a megabyte together with all others on their way. */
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
