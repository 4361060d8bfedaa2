/**
 * Lets TypeScript accept imports of this package, typed as any.
 */
declare module 'jimp-compact';
