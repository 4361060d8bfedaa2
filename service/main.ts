import { startService } from './startService';

const port = Number(process.env.PORT ?? 8000);

const service = await startService({ port, webRoot: process.env.WEB_ROOT ?? 'dist/web' }).catch(
  (error: NodeJS.ErrnoException) => {
    if (error.code !== 'EADDRINUSE') throw error;
    console.error(`Port ${port} is in use: end what runs there, or choose another with PORT=8001.`);
    process.exit(1);
  },
);

console.log(`Local service: ${service.url}`);

for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.once(signal, () => service.close().then(() => process.exit(0)));
}
