import { spawn } from 'node:child_process';
import { createServer } from 'node:net';
import { setTimeout as sleep } from 'node:timers/promises';
import { demoSignIn } from '../service/demo/demoAccount';
import { startService } from '../service/startService';

const servicePort = Number(process.env.PORT ?? 8000);
const appPort = Number(process.env.APP_PORT ?? 8081);
const address = `http://localhost:${appPort}`;

if (!(await isFree(servicePort)))
  giveUp(
    `Port ${servicePort} is in use. End what runs there, or choose another: PORT=8001 npm start`,
  );
if (!(await isFree(appPort)))
  giveUp(
    `Port ${appPort} is in use. End what runs there, or choose another: APP_PORT=8082 npm start`,
  );

const service = await startService({ port: servicePort, demoLives: true });
console.log('Building the app for the browser; the first time this takes a minute…');

// A process group of its own, so that its child processes end with it.
const app = spawn('expo', ['start', '--localhost', '--port', String(appPort)], {
  detached: true,
  stdio: ['ignore', 'inherit', 'inherit'],
  env: {
    ...process.env,
    EXPO_OFFLINE: '1',
    EXPO_NO_TELEMETRY: '1',
    // Its index.html is the page around the app.
    EXPO_PUBLIC_FOLDER: 'scripts/browser',
    RAZUDE_SERVICE_ADDRESS: service.url,
  },
});
let ending = false;
app.once('exit', (code) => {
  if (!ending) giveUp(`The app's server ended by itself (${code}).`);
});
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) {
  process.once(signal, async () => {
    ending = true;
    if (app.pid) process.kill(-app.pid, 'SIGTERM');
    await service.close();
    process.exit(0);
  });
}

await appAnswers();
console.log(`
  Razude runs at ${address}
  Demo sign-in:  ${demoSignIn.email}, password ${demoSignIn.password}
  Ctrl+C ends it.
`);

/** Waits until the app is ready: loads the page, its script and what that loads later, which builds the bundles. */
async function appAnswers() {
  while (!ending) {
    const page = await load('/').catch(() => '');
    const [script] = page.match(/(?<=<script src=")[^"]+/) ?? [];
    const main = script && (await load(script));
    if (main) {
      for (const [later] of main.matchAll(/(?<=")\/src\/[^"]+\.bundle\?[^"]+/g)) await load(later);
      return;
    }
    await sleep(500);
  }
}

async function load(path: string) {
  const reply = await fetch(new URL(path, address));
  return reply.ok ? reply.text() : '';
}

function isFree(port: number) {
  return new Promise<boolean>((answer) => {
    const probe = createServer();
    probe.once('error', () => answer(false));
    probe.listen(port, () => probe.close(() => answer(true)));
  });
}

function giveUp(reason: string): never {
  console.error(reason);
  process.exit(1);
}
