import { readBuildSettings } from './readBuildSettings';

export const buildSettings = readBuildSettings({
  // The local service hands out the browser build itself, so it is the page's own origin.
  serviceAddress: globalThis.location?.origin,
  // Nobody's, for looking at the way to support.
  supportEmail: 'support@razude.example',
  supportTelegram: 'razude__example',
  // For looking at it: /?wizard
  wizardOnStart: /[?&]wizard\b/.exec(globalThis.location?.search ?? '')?.[0],
});
