import { buildSettings } from '@/platform/build/buildSettings';
import { deleteDeviceItem, getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import { readMovedSecureItem } from '../session/movedItem';

/** Belongs to the device and outlives accounts. */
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
    const stored = JSON.parse((await readMovedSecureItem(SERVER_OVERRIDE_KEY)) ?? '{}');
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
  return (await lookUpServer()).baseUrl;
}

/** `apiKey` is sent while nobody is signed in. Both come from one look, so that no key gets to another server. */
type Server = { baseUrl: string; apiKey: string };

async function lookUpServer(): Promise<Server> {
  const { url, apiKey = '' } = await readServerOverride();
  // The build's own key is no business of another server.
  if (url) return { baseUrl: url, apiKey };
  const baseUrl = (await readOwnBackend({ portNeeded: true })) || defaultServiceAddress;
  return { baseUrl, apiKey: apiKey || buildSettings.apiKey };
}

/** Where requests go, looked up once. */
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

/** Forgets the address and its key, so that the next request looks them up again. */
export function invalidateBaseUrl(): void {
  generation += 1;
  server = undefined;
  lookup = undefined;
}
