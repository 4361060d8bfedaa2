// Kept apart from the schemas, so that the app's start doesn't load zod, which takes a tenth of it.

import { serviceNow } from './serviceClock';

/** Version 7: UUIDs sort by the time of their creation. */
export function generateUuidv7(): string {
  const time = Date.now().toString(16).padStart(12, '0');
  const random = Array.from(crypto.getRandomValues(new Uint8Array(10)), (byte) =>
    byte.toString(16).padStart(2, '0'),
  ).join('');
  const variant = (8 + (Number.parseInt(random.slice(0, 1), 16) % 4)).toString(16);
  return `${time.slice(0, 8)}-${time.slice(8)}-7${random.slice(1, 4)}-${variant}${random.slice(4, 7)}-${random.slice(7, 19)}`;
}

export function utcNow(): string {
  return new Date(serviceNow()).toISOString();
}
