/*
 * Serves Markdown pages that lie beside this module, reading them from disk at each request.
 */
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { type Family, refuse } from '../family';

export const docs: Family = (app) => {
  const pages = ['/docs/help/:key{[a-z-]+}', '/docs/:key{faq|terms}'];
  app.on('GET', pages, async (c) => {
    // A failed read, whatever its cause, is answered with 404.
    const text = await readFile(join(__dirname, `${c.req.param('key')}.md`), 'utf8').catch(() =>
      refuse(404, 'Такой страницы нет'),
    );
    return c.body(text, 200, { 'Content-Type': 'text/markdown; charset=UTF-8' });
  });
};
