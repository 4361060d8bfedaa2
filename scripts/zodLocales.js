// Stands in for Zod's messages in some fifty languages, a tenth of the app: users read one.
export { default as ru } from 'zod/v4/locales/ru.js';
