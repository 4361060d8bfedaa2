import type { Hono } from 'hono';
import { version } from '../package.json';
import type { ServiceEnv } from './family';

/** What the app asks at the service's root, without signing in. */
export function appStatus(app: Hono<ServiceEnv>) {
  app.get('/health/live', (c) => c.json({ status: 'ok' }));
  app.get('/app/version', (c) => c.json({ version, changelog: [] }));
}
