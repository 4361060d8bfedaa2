import { setTimeout as sleep } from 'node:timers/promises';
import type { HttpBindings } from '@hono/node-server';
import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response';
import type { Context, MiddlewareHandler, Next } from 'hono';
import { getCookie } from 'hono/cookie';
import { z } from 'zod';
import type { ServiceEnv } from '../family';
import { type Account, perAccount } from '../world';

/** What goes wrong, for requests of one account. Without `status` and `lost` the request is only slow. */
export const Fault = z.strictObject({
  method: z.string().toUpperCase().optional(),
  /** Without `/api/v1` and the query; `*` stands for anything. */
  path: z.string(),
  /** Only calls of this VK method. */
  vk: z.string().optional(),
  /** The number of matching requests that pass undisturbed before the fault. */
  skip: z.int().min(0).default(0),
  times: z.int().min(1).default(1),
  /** Milliseconds to wait before the service acts. */
  delay: z.int().default(0),
  /** Milliseconds to wait between acting and replying. */
  replyDelay: z.int().default(0),
  /** The request waits for `account.letGo()`: before the service acts, or before it replies. */
  held: z.enum(['request', 'reply']).optional(),
  /** The connection breaks: before the service acted, or after it. */
  lost: z.enum(['request', 'reply']).optional(),
  /** This reply instead of the real one; the service acts all the same when `acts` is set. */
  status: z.int().min(200).max(599).optional(),
  headers: z.record(z.string(), z.string()).default({}),
  body: z.unknown().optional(),
  /** A web page in place of a body. */
  html: z.string().optional(),
  acts: z.boolean().default(false),
  /** Milliseconds after this request during which every other one is lost too, as in a lift. */
  outage: z.int().default(0),
  /** The access runs out once the service has acted. */
  endsAccess: z.boolean().default(false),
  /** Sends the real reply, but its first record lacks every other field and has an unknown type. */
  garbled: z.boolean().default(false),
});

export type LoggedRequest = {
  method: string;
  path: string;
  query: Record<string, string>;
  headers: Record<string, string>;
  body: unknown;
  /** The status of the reply; missing while the request runs and if the reply was lost. */
  status?: number;
  isRunning: boolean;
};

type SetFault = z.output<typeof Fault> & { release?: Promise<void> };

const getFaults = perAccount(() => [] as SetFault[]);
export const getLog = perAccount(() => [] as LoggedRequest[]);
/** For tests that set the clock of the page, which the app would correct by that of the service. */
export const getClock = perAccount(() => ({ isTold: true }));
const releases = perAccount(() => new Set<() => void>());
const getOutage = perAccount(() => ({ endsAt: 0 }));
const getVkLimit = perAccount(() => ({ isOn: false, calls: [] as number[] }));

export function setFault(account: Account, fault: z.output<typeof Fault>) {
  // Registered at once: `letGo()` may be called while the request is still on its way.
  const release = fault.held && new Promise<void>((done) => releases(account).add(done));
  getFaults(account).push({ ...fault, release });
}

export function clearFaults(account: Account) {
  getFaults(account).length = 0;
  getOutage(account).endsAt = 0;
  getVkLimit(account).isOn = false;
}

export function limitVk(account: Account) {
  getVkLimit(account).isOn = true;
}

export function letGo(account: Account) {
  for (const release of releases(account)) release();
  releases(account).clear();
}

export const withFaults: MiddlewareHandler<ServiceEnv> = async (c, next) => {
  const body = await readRequestBody(c);
  const account = findAccount(c, body);
  if (!account) return next();
  if (!getClock(account).isTold) (c.env as HttpBindings).outgoing.sendDate = false;

  const path = c.req.path.replace('/api/v1', '');
  const entry: LoggedRequest = {
    method: c.req.method,
    path,
    query: c.req.query(),
    headers: c.req.header(),
    body,
    isRunning: true,
  };
  getLog(account).push(entry);
  try {
    await disturb(c, next, entry, account);
  } finally {
    entry.isRunning = false;
  }
};

/** Plays the first fault that matches the request; without one the request passes. */
async function disturb(c: Context<ServiceEnv>, next: Next, entry: LoggedRequest, account: Account) {
  if (Date.now() < getOutage(account).endsAt) return breakConnection(c);
  if (isBeyondVkLimit(account, entry)) {
    const error = { error_code: 6, error_msg: 'Too many requests per second' };
    c.res = Response.json({ error });
    entry.status = c.res.status;
    return;
  }
  const faults = getFaults(account);
  const fitting = faults.filter((each) => fits(each, entry));
  const fault = fitting.find(({ skip }) => skip === 0);
  for (const each of fitting) if (each.skip > 0) each.skip -= 1;
  if (!fault) {
    await next();
    entry.status = c.res.status;
    return;
  }
  fault.times -= 1;
  if (fault.times === 0) faults.splice(faults.indexOf(fault), 1);

  if (fault.delay) await sleep(fault.delay);
  if (fault.held === 'request') await fault.release;
  const acts = fault.acts || (fault.lost !== 'request' && fault.status === undefined);
  if (acts) await next();
  if (fault.endsAccess) c.var.world.endTokens(account, ['access']);
  if (fault.replyDelay) await sleep(fault.replyDelay);
  if (fault.held === 'reply') await fault.release;
  if (fault.outage) getOutage(account).endsAt = Date.now() + fault.outage;
  if (fault.lost) return breakConnection(c);
  if (fault.garbled) {
    const body = garble(await c.res.json().catch(() => null));
    c.res = Response.json(body, c.res);
  }
  if (fault.status !== undefined) {
    const headers = new Headers(c.res.headers);
    headers.delete('content-type');
    for (const [name, value] of Object.entries(fault.headers)) headers.set(name, value);
    c.res = undefined;
    if (fault.html !== undefined) headers.set('content-type', 'text/html; charset=utf-8');
    c.res =
      fault.body === undefined
        ? new Response(fault.html ?? null, { status: fault.status, headers })
        : Response.json(fault.body, { status: fault.status, headers });
  }
  entry.status = c.res.status;
}

/** VK takes three calls a second with a user's key, whatever the method. */
function isBeyondVkLimit(account: Account, { path, body }: LoggedRequest) {
  const limit = getVkLimit(account);
  const isOwnKey = (body as { token_type?: string } | undefined)?.token_type === 'admin';
  if (!limit.isOn || path !== '/vk/proxy' || !isOwnKey) return false;
  const now = Date.now();
  limit.calls = limit.calls.filter((time) => now - time < 1000);
  if (limit.calls.length === 3) return true;
  limit.calls.push(now);
  return false;
}

function breakConnection(c: Context<ServiceEnv>) {
  (c.env as HttpBindings).outgoing.destroy();
  c.res = undefined;
  c.res = RESPONSE_ALREADY_SENT;
}

function garble(body: unknown) {
  const list = Array.isArray(body) ? body : (body as { items?: unknown[] } | null)?.items;
  const record = (list ? list[0] : body) as Record<string, unknown> | null | undefined;
  for (const [index, name] of Object.keys(record ?? {}).entries()) {
    if (record && index % 2 === 1) delete record[name];
  }
  if (record) Object.assign(record, { status: 'from-the-future' });
  return body;
}

const fits = (fault: z.output<typeof Fault>, { method, path, body }: LoggedRequest) =>
  (fault.method ?? method) === method &&
  matches(fault.path, path) &&
  (!fault.vk || (body as { method?: string } | undefined)?.method === fault.vk);

const matches = (pattern: string, path: string) =>
  new RegExp(`^${pattern.replace(/[.?+()]/g, '\\$&').replaceAll('*', '.*')}$`).test(path);

async function readRequestBody(c: Context): Promise<unknown> {
  const type = c.req.header('content-type') ?? '';
  if (type.includes('application/json')) return c.req.json().catch(() => undefined);
  if (!type.includes('multipart/form-data')) return undefined;
  const form = await c.req.parseBody().catch(() => ({}));
  return Object.fromEntries(
    Object.entries(form).map(([name, value]) => [
      name,
      value instanceof File ? { name: value.name, type: value.type, size: value.size } : value,
    ]),
  );
}

/**
 * Finds the account of a request without a bearer token by what the body names, by VK's key, or by the
 * test's cookie.
 */
function findAccount(c: Context<ServiceEnv>, body: unknown) {
  const { world } = c.var;
  const bearer = world.findToken(getBearerToken(c));
  if (bearer) return bearer.kind === 'test' ? undefined : bearer.account;
  const fields = (body ?? {}) as Record<string, unknown>;
  return (
    world.findToken(fields.refresh_token)?.account ??
    world.byEmail(fields.email) ??
    world.byAddressKey.get(c.req.query('key') ?? getCookie(c, 'account') ?? '')
  );
}

export const getBearerToken = (c: Context) =>
  c.req.header('authorization')?.replace(/^Bearer /, '');
