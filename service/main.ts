/*
 * Starts the local service, prints how to reach it and closes it on a signal.
 */
import { demoSignIn } from './demo/demoAccount';
import { startService } from './startService';

const port = Number(process.env.PORT ?? 8000);

async function main() {
  const service = await startService({
    port,
    webRoot: process.env.WEB_ROOT ?? 'dist/web',
    demoLives: true,
  });
  console.log(`Local service: ${service.url}`);
  console.log(`Demo sign-in: ${demoSignIn.email}, password ${demoSignIn.password}`);
  for (const signal of ['SIGINT', 'SIGTERM'] as const) {
    // `once` drops the listener after its first call, so repeating the same signal while closing
    // hangs ends the process at once.
    process.once(signal, () => service.close().then(() => process.exit(0)));
  }
}

// A failed start ends with code 1.
main().catch((error: NodeJS.ErrnoException) => {
  const inUse = `Port ${port} is in use: end what runs there, or choose another with PORT=8001.`;
  console.error(error.code === 'EADDRINUSE' ? inUse : error);
  process.exit(1);
});
