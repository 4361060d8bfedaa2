import { readFile } from 'node:fs/promises';
import { join, normalize } from 'node:path';
import type { MiddlewareHandler } from 'hono';
import { getMimeType } from 'hono/utils/mime';

/** Hands out the browser build; a path without a file is the app itself. */
export function browserBuild(root: string): MiddlewareHandler {
  return async (c) => {
    const path = normalize(decodeURIComponent(c.req.path));
    const file = path.endsWith('/')
      ? undefined
      : await readFile(join(root, path)).catch(() => undefined);
    if (file) {
      const type = getMimeType(path) ?? 'application/octet-stream';
      return c.body(file, 200, { 'Content-Type': type, 'Cache-Control': 'no-cache' });
    }
    if (/\.\w+$/.test(path)) return c.notFound();
    const index = await readFile(join(root, 'index.html'), 'utf8').catch(() => undefined);
    return index ? c.html(index) : c.text('The browser build is missing: npm run bundle:web', 404);
  };
}
