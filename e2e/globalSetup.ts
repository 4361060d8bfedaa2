import { buildWeb } from '../scripts/buildWeb';
import { launchBrowser } from '../scripts/phoneBrowser';
import { startService } from '../service/startService';

/** One service on a free port for the whole run; it hands out the app too. */
export default async function globalSetup() {
  // Without a browser each test would fail with a long message of its own.
  await (await launchBrowser()).close();
  const service = await startService({ webRoot: await buildWeb() });
  process.env.E2E_ADDRESS = service.url;
  return service.close;
}
