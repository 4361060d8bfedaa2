import { readFile } from 'node:fs/promises';
import { join, normalize } from 'node:path';
import type { MiddlewareHandler } from 'hono';
import { getMimeType } from 'hono/utils/mime';

/** Hands out the files of the browser build; whatever it lacks is for the service. */
export function builtFile(root: string): MiddlewareHandler {
  return async (c, next) => {
    const asked = normalize(decodeURIComponent(c.req.path));
    const path = asked === '/' ? '/index.html' : asked;
    const file = path.startsWith('/api/')
      ? undefined
      : await readFile(join(root, path)).catch(() => undefined);
    if (!file) return next();
    const type = getMimeType(path) ?? 'application/octet-stream';
    return c.body(file, 200, { 'Content-Type': type, 'Cache-Control': 'no-cache' });
  };
}

/** A path that nobody else answers is the app itself. */
export function appPage(root: string): MiddlewareHandler {
  return async (c) => {
    if (/\.\w+$/.test(c.req.path)) return c.notFound();
    const index = await readFile(join(root, 'index.html'), 'utf8').catch(() => undefined);
    return index ? c.html(index) : c.text('The browser build is missing: npm run bundle:web', 404);
  };
}
