import { requireOptionalNativeModule } from 'expo';
import {
  clearSharedPayloads,
  getResolvedSharedPayloadsAsync,
  getSharedPayloads,
  type ResolvedSharePayload,
  type SharePayload,
} from 'expo-sharing';

/** A text, link or file that the user has shared from another app. */
export type SharedContentItem = {
  text?: string;
  weblink?: string;
  mimeType?: string;
  /** A copy of the shared file, deleted by `clearSharedContent`. Missing when the file may not be read. */
  contentUri?: string;
  name?: string;
  /** The original text or URI: equal when the same thing is shared again. */
  source: string;
};

/** The app's own module, `native/sharing`. */
const extras = requireOptionalNativeModule<{
  readCaption(): string | null;
  readFileAddress(): string | null;
  readText(address: string, enough: number): Promise<string | null>;
  clear(): void;
}>('SharedExtras');

const isFile = ({ shareType }: SharePayload) => shareType !== 'text' && shareType !== 'url';

/**
 * Whether a shared address belongs to another app. Any app can share the address of a private file of this one, which
 * would then be published: as a "file:" address, or through the providers that are named after this app.
 */
function isForeign(address: string): boolean {
  // Android takes the number of a user before the provider's name.
  const provider = /^content:\/\/(?:\d+@)?([\w.-]+)(?=[/?#]|$)/.exec(address)?.[1];
  return provider !== undefined && !`${provider}.`.startsWith('app.razude.');
}

/** `expo-sharing` knows nothing of text files. */
const getTextFile = (payloads: SharePayload[]) =>
  payloads.length === 0 ? extras?.readFileAddress() : null;

/** Nor does it of text with bold letters or links. */
const getFormattedText = (payloads: SharePayload[]) =>
  payloads.length === 0 ? extras?.readCaption() : null;

/** What was shared last; it stays until `clearSharedContent`. */
export async function getSharedContent(): Promise<SharedContentItem[]> {
  try {
    const payloads = getSharedPayloads();
    const textFile = getTextFile(payloads);
    if (textFile) return [await readTextFile(textFile)];
    const formatted = getFormattedText(payloads);
    if (formatted) return [fromText(formatted)];
    // Only files need resolving, which copies them. For a link it would send a request.
    if (!payloads.some(isFile)) return payloads.map(fromTextPayload);
    const caption = extras?.readCaption();
    const mayBeCopied = payloads.every(({ value }) => isForeign(value));
    const files = mayBeCopied ? await getResolvedSharedPayloadsAsync() : payloads;
    const items = files.map(fromFilePayload);
    return caption ? [fromText(caption), ...items] : items;
  } catch (error) {
    console.warn('Shared content not read:', (error as Error).message);
    return [];
  }
}

const fromText = (text: string): SharedContentItem => ({ text, source: text });

function fromTextPayload({ value, shareType }: SharePayload): SharedContentItem {
  return { [shareType === 'url' ? 'weblink' : 'text']: value, source: value };
}

function fromFilePayload(payload: SharePayload & Partial<ResolvedSharePayload>): SharedContentItem {
  const { value, contentUri, contentMimeType, mimeType, originalName } = payload;
  return {
    mimeType: contentMimeType ?? mimeType,
    // Checked again: a newer share may have come before the files were copied.
    contentUri: isForeign(value) ? contentUri?.replace(ANY_FILE, 'file:///') : undefined,
    name: originalName ?? undefined,
    source: value,
  };
}

/** The system writes "file:/…", other modules "file:///…". */
const ANY_FILE = /^file:\/+/;

/** In letters, as that of a post. */
const LONGEST_TEXT = 65_536;

/** How long another app may take to hand its file over: what is shared next waits meanwhile. */
const READING_MS = 15_000;

/** A file that holds no readable text becomes an item without any. */
async function readTextFile(address: string): Promise<SharedContentItem> {
  const item = { mimeType: 'text/plain', source: address };
  if (!isForeign(address)) return item;
  const reading = extras?.readText(address, LONGEST_TEXT + 1).catch(() => null);
  const timeout = new Promise<null>((resolve) => setTimeout(resolve, READING_MS, null));
  // Windows begins its text files with a mark that nobody sees.
  const text = (await Promise.race([reading, timeout]))?.replace(/^\uFEFF/, '');
  // Of another encoding than UTF-8, or no text at all.
  const isReadable = text && text.length <= LONGEST_TEXT && !/[\0\uFFFD]/.test(text);
  return isReadable ? { ...item, text } : item;
}

/** Clears what was `taken`, unless something else has been shared since. */
export function clearSharedContent(taken: SharedContentItem[]): void {
  try {
    const payloads = getSharedPayloads();
    const overlooked = getTextFile(payloads) ?? getFormattedText(payloads);
    const shared = [...payloads.map(({ value }) => value), overlooked];
    if (shared.some((value) => value && !taken.some(({ source }) => source === value))) return;
    clearSharedPayloads();
    extras?.clear();
  } catch (error) {
    console.warn('Shared content not cleared:', (error as Error).message);
  }
}
