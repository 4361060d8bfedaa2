import type { z } from 'zod';

/** For tests: what a shape says against a value, each as "path: message". */
export function issuesOf(schema: z.ZodType, value: unknown): string[] {
  const issues = schema.safeParse(value).error?.issues ?? [];
  return issues.map(({ path, message }) => `${path.join('.')}: ${message}`);
}
