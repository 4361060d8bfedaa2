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
  /** A copy of the shared file, deleted by `clearSharedContent`. */
  contentUri?: string;
  name?: string;
  /** The original text or URI: equal when the same thing is shared again. */
  source: string;
};

/** The app's own module, `native/sharing`. */
const captions = requireOptionalNativeModule<{ read(): string | null }>('SharedCaption');

const isFile = ({ shareType }: SharePayload) => shareType !== 'text' && shareType !== 'url';

/** What was shared last; it stays until `clearSharedContent`. */
export async function getSharedContent(): Promise<SharedContentItem[]> {
  try {
    const payloads = getSharedPayloads();
    // Only files need resolving, which copies them. For a link it would send a request.
    if (!payloads.some(isFile)) return payloads.map(fromTextPayload);
    const caption = captions?.read();
    const files = (await getResolvedSharedPayloadsAsync()).map(fromFilePayload);
    return caption ? [{ text: caption, source: caption }, ...files] : files;
  } catch (error) {
    console.warn('Shared content not read:', (error as Error).message);
    return [];
  }
}

function fromTextPayload({ value, shareType }: SharePayload): SharedContentItem {
  return { [shareType === 'url' ? 'weblink' : 'text']: value, source: value };
}

function fromFilePayload(payload: ResolvedSharePayload): SharedContentItem {
  return {
    mimeType: payload.contentMimeType ?? payload.mimeType,
    // The system writes "file:/…", other modules "file:///…".
    contentUri: payload.contentUri?.replace(/^file:\/+/, 'file:///'),
    name: payload.originalName ?? undefined,
    source: payload.value,
  };
}

export function clearSharedContent(): void {
  try {
    clearSharedPayloads();
  } catch (error) {
    console.warn('Shared content not cleared:', (error as Error).message);
  }
}
