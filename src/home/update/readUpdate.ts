import { listReader, recordReader, texts } from '@/records/recordReader';

/** What has changed in one version, line by line. */
export type Changes = { version: string; changes: string[] };

export type UpdateOffer = {
  version: string;
  changelog: Changes[];
  /** URL of the package, in builds that update themselves. */
  downloadUrl?: string;
  /** URL of the app's page in the store; it can be missing. */
  storeUrl?: string;
};

/** What the service's answer means for the installed version; "unknown": it tells nothing of use. */
export type UpdateCheck = UpdateOffer | 'latest' | 'unknown';

const readReply = recordReader<{
  version: string;
  download_url: string;
  store_url: string;
  changelog: Changes[];
}>(() => true, {
  version: '',
  download_url: '',
  store_url: '',
  changelog: listReader(
    recordReader<Changes>(({ changes }) => Array.isArray(changes), { version: '', changes: texts }),
  ),
});

type Build = {
  installed: string;
  isStore: boolean;
  /** The service's address, behind which the package lies. */
  root: string;
};

export function readUpdate(reply: unknown, { installed, isStore, root }: Build): UpdateCheck {
  const read = readReply(reply);
  if (!read) throw new Error('Not a reply about versions');
  const { version, download_url: path, store_url: storeUrl, changelog } = read;
  if (!version) return 'unknown';
  if (!isNewer(version, installed)) return 'latest';
  if (isStore) return { version, changelog, ...(storeUrl && { storeUrl }) };
  if (!path) return 'unknown';
  return { version, changelog, downloadUrl: `${root}/${path.replace(/^\/+/, '')}` };
}

/** Whether one dotted version comes after another; a part that is no number decides nothing. */
export function isNewer(candidate: string, current: string): boolean {
  const [a, b] = [candidate, current].map((version) => version.split('.').map(Number));
  for (let i = 0; i < Math.max(a?.length ?? 0, b?.length ?? 0); i++) {
    const [ours, theirs] = [a?.[i] ?? 0, b?.[i] ?? 0];
    if (ours > theirs) return true;
    if (ours < theirs) return false;
  }
  return false;
}
