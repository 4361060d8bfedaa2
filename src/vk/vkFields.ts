import { z } from 'zod';

// VK leaves out what it pleases, so a missing field reads as nothing and only a post without a name is unreadable.

export const whole = () => z.int().catch(0);
export const words = () => z.string().catch('');
export const optional = <T extends z.ZodType>(shape: T) => shape.optional().catch(undefined);
export const counter = () => z.object({ count: whole() }).catch({ count: 0 });
export const list = <T extends z.ZodType>(entry: T) =>
  z
    .array(entry.nullable().catch(null))
    .catch([])
    .transform((entries) => entries.filter((each) => each !== null));
