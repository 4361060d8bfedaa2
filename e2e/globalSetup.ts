import { buildWeb } from '../scripts/buildWeb';
import { serveFolder } from '../scripts/serveFolder';

// One server on a free port for the whole run, which hands out the bundle too.
export default async function globalSetup() {
  const server = await serveFolder(await buildWeb());
  process.env.E2E_ADDRESS = server.url;
  return server.close;
}
