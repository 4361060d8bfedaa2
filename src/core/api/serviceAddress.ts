import { buildSettings } from '@/platform/build/buildSettings';
import { deleteDeviceItem, getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import { readMigratedSecureItem } from '../session/migratedSecureItem';

/** Stored for the device, not for an account: it stays after a sign-out. */
export const SERVER_OVERRIDE_KEY = 'server_config_override';

export const defaultServiceAddress = trimSlashes(buildSettings.serviceAddress);

let server: Server | undefined;
let lookup: Promise<Server> | undefined;
let generation = 0;

export function trimSlashes(address: string): string {
  return address.replace(/\/+$/, '');
}

export type ServerOverride = { url?: string; apiKey?: string };

export async function readServerOverride(): Promise<ServerOverride> {
  try {
    const stored = JSON.parse((await readMigratedSecureItem(SERVER_OVERRIDE_KEY)) ?? '{}');
    return {
      url: typeof stored?.url === 'string' ? trimSlashes(stored.url) : undefined,
      apiKey: typeof stored?.apiKey === 'string' ? stored.apiKey : undefined,
    };
  } catch {
    return {};
  }
}

/** The stored address of the user's own backend, as JSON text. */
async function readServerConnection(): Promise<string | null> {
  const stored = await getDeviceItem('@server_connection');
  if (stored) return stored;
  const oldSettings = await getDeviceItem('@settings_cache');
  if (!oldSettings) return null;
  const connection = parseConnection(oldSettings);
  if (connection) await setDeviceItem('@server_connection', connection);
  // The old cached settings hold the account's keys unencrypted.
  await deleteDeviceItem('@settings_cache');
  return connection;
}

function parseConnection(settings: string): string | null {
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

/** The service's address as stored now, without "/api/v1"; empty when none is configured. */
export async function lookUpBaseUrl(): Promise<string> {
  return (await lookUpServer()).baseUrl;
}

/** `apiKey` is sent while nobody is signed in. Both are read together, so that no other server gets the key. */
type Server = { baseUrl: string; apiKey: string };

async function lookUpServer(): Promise<Server> {
  const [{ url, apiKey = '' }, ownBackend] = await Promise.all([
    readServerOverride(),
    readOwnBackend({ portNeeded: true }),
  ]);
  // The key that the app was built with is meant for the default server only.
  if (url) return { baseUrl: url, apiKey };
  const baseUrl = ownBackend || defaultServiceAddress;
  return { baseUrl, apiKey: apiKey || buildSettings.apiKey };
}

/** Where requests go: read from the device once, then cached. */
export async function resolveServer(): Promise<Server> {
  if (server) return server;
  const asked = generation;
  lookup ??= lookUpServer();
  const found = await lookup;
  if (asked !== generation) return resolveServer();
  server ??= found;
  return server;
}

export async function resolveBaseUrl(): Promise<string> {
  return (await resolveServer()).baseUrl;
}

/** Clears the cached address and key, so that the next request reads them again. */
export function invalidateBaseUrl(): void {
  generation += 1;
  server = undefined;
  lookup = undefined;
}
