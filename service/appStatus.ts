import type { Hono } from 'hono';
import { version } from '../package.json';
import type { ServiceEnv } from './family';

const [major, minor] = version.split('.').map(Number);
const next = `${major}.${Number(minor) + 1}.0`;
const packagePath = `/app/razude-${next}.apk`;

const newerVersion = {
  version: next,
  download_url: packagePath,
  store_url: 'https://example.com/razude',
  changelog: [
    {
      version: next,
      changes: [
        'Гараж',
        '• Открывается быстрее, даже если в нём сотни постов',
        '• Поиск помнит последние слова',
      ],
    },
    { version, changes: ['• Исправлена отправка при слабой связи'] },
  ],
};

/** The end of an archive without files: enough for a browser to take it for a package. */
const emptyPackage = Uint8Array.from({ length: 22 }, (_, index) => [80, 75, 5, 6][index] ?? 0);

/** What the app asks at the service's root, without signing in. */
export function appStatus(app: Hono<ServiceEnv>, offersUpdate: boolean) {
  app.get('/health/live', (c) => c.json({ status: 'ok' }));
  app.get('/app/version', (c) => c.json(offersUpdate ? newerVersion : { version, changelog: [] }));
  app.get(packagePath, (c) =>
    c.body(emptyPackage, 200, { 'Content-Type': 'application/vnd.android.package-archive' }),
  );
}
