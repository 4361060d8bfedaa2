import { buildWeb } from '../scripts/buildWeb';
import { startService } from '../service/startService';

/** One service on a free port for the whole run; it hands out the app too. */
export default async function globalSetup() {
  const service = await startService({ webRoot: await buildWeb() });
  process.env.E2E_ADDRESS = service.url;
  return service.close;
}
