import { buildSettings } from '@/platform/buildSettings';
import { deleteDeviceItem, getDeviceItem, setDeviceItem } from '@/platform/deviceStore';
import { readMovedSecureItem } from '../session/movedItem';

export const defaultServiceAddress = trimSlashes(buildSettings.serviceAddress);

let baseUrl: string | undefined;
let lookup: Promise<string> | undefined;
let apiKey: string | undefined;
let generation = 0;

export function trimSlashes(address: string): string {
  return address.replace(/\/+$/, '');
}

export type ServerOverride = { url?: string; apiKey?: string };

export async function readServerOverride(): Promise<ServerOverride> {
  try {
    const stored = JSON.parse((await readMovedSecureItem('server_config_override')) ?? '{}');
    return {
      url: typeof stored?.url === 'string' ? trimSlashes(stored.url) : undefined,
      apiKey: typeof stored?.apiKey === 'string' ? stored.apiKey : undefined,
    };
  } catch {
    return {};
  }
}

/** The stored connection to an own backend, as JSON text. */
export async function readServerConnection(): Promise<string | null> {
  const stored = await getDeviceItem('@server_connection');
  if (stored) return stored;
  const oldSettings = await getDeviceItem('@settings_cache');
  if (!oldSettings) return null;
  const connection = connectionOf(oldSettings);
  if (connection) await setDeviceItem('@server_connection', connection);
  // The old copy holds the account's keys in the plain store.
  await deleteDeviceItem('@settings_cache');
  return connection;
}

function connectionOf(settings: string): string | null {
  try {
    const { backend_host, backend_port } = JSON.parse(settings);
    return JSON.stringify({ backend_host, backend_port });
  } catch {
    return null;
  }
}

/** The address of the user's own backend, or an empty text. */
export async function readOwnBackend({ portNeeded }: { portNeeded: boolean }): Promise<string> {
  try {
    const { backend_host: host, backend_port: port } = JSON.parse(
      (await readServerConnection()) ?? '{}',
    );
    if (!host || ['localhost', '127.0.0.1', '0.0.0.0'].includes(host)) return '';
    if (portNeeded && !port) return '';
    if (host.includes('://')) return trimSlashes(host);
    const scheme = /^\d{1,3}(\.\d{1,3}){3}$/.test(host) ? 'http' : 'https';
    const usualPort = scheme === 'http' ? '80' : '443';
    const shownPort = port && String(port) !== usualPort ? `:${port}` : '';
    return `${scheme}://${host}${shownPort}`;
  } catch {
    return '';
  }
}

/** The service's address as the device has it now, without "/api/v1"; empty when none is configured. */
export async function lookUpBaseUrl(): Promise<string> {
  return (
    (await readServerOverride()).url ||
    (await readOwnBackend({ portNeeded: true })) ||
    defaultServiceAddress
  );
}

/** The same address, looked up once. */
export async function resolveBaseUrl(): Promise<string> {
  if (baseUrl !== undefined) return baseUrl;
  const asked = generation;
  lookup ??= lookUpBaseUrl();
  const found = await lookup;
  if (asked !== generation) return resolveBaseUrl();
  baseUrl ??= found;
  return baseUrl;
}

/** The key sent while nobody is signed in. */
export async function resolveApiKey(): Promise<string> {
  if (apiKey !== undefined) return apiKey;
  const asked = generation;
  const override = await readServerOverride();
  // The build's own key is no business of another server.
  const found = override.apiKey || (override.url ? '' : buildSettings.apiKey);
  if (asked !== generation) return resolveApiKey();
  apiKey = found;
  return apiKey;
}

/** Forgets the address and its key, so that the next request looks them up again. */
export function invalidateBaseUrl(): void {
  generation += 1;
  baseUrl = undefined;
  lookup = undefined;
  apiKey = undefined;
}
