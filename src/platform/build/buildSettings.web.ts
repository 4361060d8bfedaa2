import { readBuildSettings } from './readBuildSettings';

export const buildSettings = readBuildSettings({
  // The local service also serves the browser build, so its address is the page's origin.
  serviceAddress: globalThis.location?.origin,
  // Fictitious, so that the contacts are shown during development.
  supportEmail: 'support@razude.example',
  supportTelegram: 'razude__example',
  // Open "/?wizard" to see the wizard.
  wizardOnStart: /[?&]wizard\b/.exec(globalThis.location?.search ?? '')?.[0],
});
