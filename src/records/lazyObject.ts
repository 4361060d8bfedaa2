import { z } from 'zod';

type Fields = z.core.$ZodShape;

// Russian, because users can see validation errors. Zod would compile a function for each schema at its first use:
// in the phone's engine that takes longer than it ever saves.
z.config({ ...z.locales.ru(), jitless: true });

function once<F extends Fields>(fields: () => F) {
  let shape: F | undefined;
  return () => {
    shape ??= fields();
    return shape;
  };
}

/** A zod object whose fields are built at first use, because building all schemas would slow the app's start. */
export function lazyObject<F extends Fields>(fields: () => F): z.ZodObject<F, z.core.$strip> {
  const shape = once(fields);
  return new z.ZodObject({
    type: 'object',
    get shape() {
      return shape();
    },
  }) as z.ZodObject<F, z.core.$strip>;
}

/** The same, rejecting unknown keys. */
export function lazyStrictObject<F extends Fields>(
  fields: () => F,
): z.ZodObject<F, z.core.$strict> {
  const shape = once(fields);
  return new z.ZodObject({
    type: 'object',
    catchall: z.never(),
    get shape() {
      return shape();
    },
  }) as z.ZodObject<F, z.core.$strict>;
}
