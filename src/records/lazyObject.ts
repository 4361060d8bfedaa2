import { z } from 'zod';

type Fields = z.core.$ZodShape;

// Refusals of these shapes can reach the user.
z.config(z.locales.ru());

function once<F extends Fields>(fields: () => F) {
  let made: F | undefined;
  return () => {
    made ??= fields();
    return made;
  };
}

/** An object shape whose fields are made at first use: all shapes together would slow the app's start. */
export function lazyObject<F extends Fields>(fields: () => F): z.ZodObject<F, z.core.$strip> {
  const shape = once(fields);
  return new z.ZodObject({
    type: 'object',
    get shape() {
      return shape();
    },
  }) as z.ZodObject<F, z.core.$strip>;
}

/** The same, refusing keys that it does not declare. */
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
