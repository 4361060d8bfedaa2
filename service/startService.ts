import type { Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { resolve } from 'node:path';
import { serve } from '@hono/node-server';
import { Hono } from 'hono';
import { cors } from 'hono/cors';
import { HTTPException } from 'hono/http-exception';
import { ai } from './ai';
import { appStatus } from './appStatus';
import { ownAccount, signIn } from './auth';
import { bots } from './bots/bots';
import { simulation } from './bots/simulation';
import { appPage, builtFile } from './browserBuild';
import { createDemoAccount } from './demo/demoAccount';
import { demoLife } from './demo/demoLife';
import { type Family, refuse, type ServiceEnv } from './family';
import { feedback } from './feedback';
import { personalGarage } from './garage/personalGarage';
import { commentGuard } from './guard/commentGuard';
import { docs } from './help/docs';
import { legalPages } from './legalPages';
import { notes } from './notes';
import { notifications } from './notifications';
import { ord } from './ord';
import { parsers } from './parsers/parsers';
import { store, storeStaff } from './parsers/store';
import { pictures } from './pictures/pictures';
import { links } from './posts/links';
import { personalMedia } from './posts/media';
import { posts } from './posts/posts';
import { uploadedFiles } from './posts/uploads';
import { settings } from './settings';
import { shortcuts } from './shortcuts';
import { postStats } from './stats/postStats';
import { reachCalculator } from './stats/reachCalculator';
import { vkStats } from './stats/vkStats';
import { sharedGarage } from './team/sharedGarage';
import { team } from './team/team';
import { templates } from './templates';
import { getBearerToken, withFaults } from './testing/faults';
import { testControl } from './testing/testControl';
import { trash } from './trash';
import { variables } from './variables';
import { birthday } from './vk/birthday';
import { commentFeed } from './vk/commentFeed';
import { communityLife } from './vk/communityLife';
import { cover } from './vk/cover';
import { deleteTimers } from './vk/deleteTimers';
import { vkEvents } from './vk/methods/events';
import { vkUpload } from './vk/methods/photos';
import { pinned } from './vk/pinned';
import { vkProxy } from './vk/proxy';
import { vkConnect } from './vk/vkConnect';
import { vkLoginPage } from './vk/vkLoginPage';
import { vkQueue } from './vk/vkQueue';
import { World } from './world';

const openToAll: Family[] = [signIn];
const signedInOnly: Family[] = [
  ownAccount,
  settings,
  vkConnect,
  notifications,
  feedback,
  docs,
  notes.family,
  shortcuts,
  templates.family,
  store,
  storeStaff,
  vkProxy,
  bots,
  simulation,
  ord,
  posts,
  links,
  personalGarage,
  trash,
  personalMedia,
  ai,
  vkQueue,
  commentFeed,
  commentGuard,
  pinned,
  cover,
  birthday,
  deleteTimers,
  communityLife,
  vkStats,
  postStats,
  reachCalculator,
  parsers,
  variables,
  team,
  sharedGarage,
];

type ServiceOptions = {
  /** Left out, a free port is taken. */
  port?: number;
  /** Folder of the browser build, which is served together with the API. */
  webRoot?: string;
  /** For looking at the app: people write to the demo account (`demoLife`), and a newer version is offered. */
  demoLives?: boolean;
};

export type RunningService = { url: string; close(): Promise<void> };

export async function startService({
  port = 0,
  webRoot,
  demoLives = false,
}: ServiceOptions = {}): Promise<RunningService> {
  // Tests reach it directly, also where all other requests have to go through a proxy.
  process.env.no_proxy = [process.env.no_proxy ?? process.env.NO_PROXY, 'localhost'].join();
  const world = new World();
  const demo = createDemoAccount(world);
  if (demoLives) demoLife(world, demo);
  const server = serve({ fetch: createApp(world, webRoot, demoLives).fetch, port }) as Server;
  // Browsers retry by themselves a request that broke off on a reused connection, which would hide lost
  // replies.
  server.maxRequestsPerSocket = 1;
  await new Promise<void>((listening, failed) => {
    server.once('listening', listening);
    server.once('error', failed);
  });
  return {
    url: `http://localhost:${(server.address() as AddressInfo).port}`,
    close: () =>
      new Promise((closed) => {
        server.close(() => closed());
        server.closeAllConnections();
      }),
  };
}

function createApp(world: World, webRoot: string | undefined, offersUpdate: boolean) {
  const app = new Hono<ServiceEnv>();
  app.use(
    cors({
      origin: '*',
      allowMethods: ['GET', 'POST', 'PUT', 'PATCH', 'DELETE'],
      exposeHeaders: ['Date', 'Retry-After', 'X-Team-Error', 'X-Edit-Rev', 'X-Garage-Trashed'],
      maxAge: 600,
    }),
  );
  app.use(async (c, next) => {
    c.set('world', world);
    await next();
  });
  testControl(app);
  if (webRoot) app.get('*', builtFile(resolve(webRoot)));
  app.use(withFaults);
  pictures(app);
  uploadedFiles(app);
  appStatus(app, offersUpdate);
  legalPages(app);
  vkLoginPage(app);
  vkEvents(app);
  vkUpload(app);

  const api = new Hono<ServiceEnv>();
  for (const family of openToAll) family(api);
  api.use(async (c, next) => {
    const account = c.var.world.signedIn(getBearerToken(c));
    if (!account) refuse(401, 'Вход устарел, войдите снова');
    c.set('account', account);
    await next();
  });
  for (const family of signedInOnly) family(api);
  api.all('*', () => refuse(404, 'Not Found'));
  app.route('/api/v1', api);

  if (webRoot) app.get('*', appPage(resolve(webRoot)));
  app.onError((error, c) => {
    if (error instanceof HTTPException) return error.getResponse();
    console.error(`${c.req.method} ${c.req.path}:`, error);
    return c.json({ detail: 'Внутренняя ошибка сервера' }, 500);
  });
  return app;
}
