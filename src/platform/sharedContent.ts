import {
  clearSharedPayloads,
  getResolvedSharedPayloadsAsync,
  getSharedPayloads,
  type ResolvedSharePayload,
  type SharePayload,
} from 'expo-sharing';

/** One thing that another app has shared into this one. */
export type SharedContentItem = {
  text?: string;
  weblink?: string;
  mimeType?: string;
  /** A copy of the shared file, deleted by `clearSharedContent`. */
  contentUri?: string;
  name?: string;
  /** How the other app names it: the same each time the same thing is handed over. */
  source: string;
};

const isFile = ({ shareType }: SharePayload) => shareType !== 'text' && shareType !== 'url';

/** What waits to be taken; stays until it is cleared. */
export async function getSharedContent(): Promise<SharedContentItem[]> {
  try {
    const payloads = getSharedPayloads();
    // Looking closer at a link would ask the network, and copies are made of files only.
    if (!payloads.some(isFile)) return payloads.map(itemOfText);
    return (await getResolvedSharedPayloadsAsync()).map(itemOfFile);
  } catch (error) {
    console.warn('Shared content not read:', (error as Error).message);
    return [];
  }
}

function itemOfText({ value, shareType }: SharePayload): SharedContentItem {
  return { [shareType === 'url' ? 'weblink' : 'text']: value, source: value };
}

function itemOfFile(payload: ResolvedSharePayload): SharedContentItem {
  return {
    mimeType: payload.contentMimeType ?? payload.mimeType,
    // The system writes "file:/…", which does not compare with the addresses of other modules.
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
