// Replaces zod's messages in fifty languages, a tenth of the bundle, by the Russian ones.
export { default as ru } from 'zod/v4/locales/ru.js';
