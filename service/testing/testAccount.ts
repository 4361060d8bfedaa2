import axios, { type AxiosError } from 'axios';
import type { z } from 'zod';
import type { GarageItem } from '@/records/posts/garage';
import type { visitors } from '../vk/visitors';
import type { KeptPost } from '../vk/vkRecords';
import type { AccountData } from '../world';
import type { Fault, LoggedRequest } from './faults';

export type TestAccountOptions = {
  name?: string;
  email?: string;
  password?: string;
  data?: AccountData;
};

export type TestAccount = Awaited<ReturnType<typeof testAccount>>;

const client = axios.create({
  headers: { 'X-App-Version': 'test', 'X-Platform': 'android', 'X-Bot-Schema': '2' },
});
// Jest's workers can't hand over the client's own error objects.
client.interceptors.response.use(undefined, (error: AxiosError) => {
  const { method, url } = error.config ?? {};
  throw new Error(`${method} ${url}: ${error.message} ${JSON.stringify(error.response?.data)}`);
});

/** Signs up an account of its own for a test, at the running service, with the data it wants. */
export async function testAccount(serviceUrl: string, options: TestAccountOptions = {}) {
  const made = await client.post(`${serviceUrl}/test/accounts`, options);
  const { id, email, password, access_token, refresh_token, test_token, address_key } = made.data;
  const send = async <T>(method: string, path: string, data?: unknown) => {
    const headers = { Authorization: `Bearer ${test_token}` };
    return (await client.request<T>({ method, url: serviceUrl + path, data, headers })).data;
  };
  const request = <T = unknown>(method: string, path: string, data?: unknown) =>
    send<T>(method, `/api/v1${path}`, data);
  const log = async (method?: string, path?: string) => {
    const all = await send<LoggedRequest[]>('GET', '/test/log');
    return all.filter(
      (each) => (!method || each.method === method) && (!path || each.path === path),
    );
  };
  const vk = async <T = unknown>(method: string, params: object = {}, community?: number) => {
    const token_type = community ? 'community' : 'admin';
    const call = { token_type, group_id: community, method, params };
    return (await request<{ response: T }>('POST', '/vk/proxy', call)).response;
  };
  return {
    id: id as string,
    /** The service's address, where other people can sign up too. */
    serviceUrl,
    addressKey: address_key as string,
    email: email as string,
    password: password as string,
    accessToken: access_token as string,
    refreshToken: refresh_token as string,

    /** What another device of this account would send: never disturbed by faults, never in the log. */
    request,

    /** The same for a method of VK, with the account's own key or that of a community. */
    vk,

    /** The account's garage, the newest post first. */
    garage: async () => (await request<{ items: GarageItem[] }>('GET', '/garage')).items,

    /** What stands on a community's wall. */
    wall: async (community: number) =>
      (await vk<{ items: KeptPost[] }>('wall.get', { owner_id: -community, count: 100 })).items,

    /** The next requests that fit go wrong as told; faults are used up in the order they were set. */
    fault: (...faults: z.input<typeof Fault>[]) => send('POST', '/test/faults', faults),
    clearFaults: () => send('DELETE', '/test/faults'),

    /** Lets requests continue that a fault holds (`held`). */
    letGo: () => send('POST', '/test/let-go'),

    /** VK refuses more than three calls a second with the user's key, as the real one does, until `clearFaults`. */
    limitVk: () => send('POST', '/test/limit-vk'),

    /** Replies no longer tell the service's time, for a test that sets the clock of the page. */
    hideClock: () => send('POST', '/test/hide-clock'),

    /** The requests that the app sent so far, oldest first. */
    log,

    /** The parameters of the app's calls of a VK method. */
    vkLog: async (method: string) =>
      (await log('POST', '/vk/proxy'))
        // A request that was broken off has no body.
        .map(({ body }) => body as { method: string; params: Record<string, unknown> } | undefined)
        .flatMap((call) => (call?.method === method ? call.params : [])),

    /** What other people do meanwhile: `visitors.ts` lists it. */
    happens: <T = unknown>(what: keyof typeof visitors, details: Record<string, unknown>) =>
      send<T>('POST', `/test/happens/${what}`, details),

    /** Work that takes its time, as a parser's run, ends now. */
    finishWork: () => send('POST', '/test/finish-work'),

    expireAccessToken: () => send('POST', '/test/expire-access'),
  };
}
