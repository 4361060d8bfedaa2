import type { HttpBindings } from '@hono/node-server';
import type { Context, Hono } from 'hono';
import { HTTPException } from 'hono/http-exception';
import type { ContentfulStatusCode } from 'hono/utils/http-status';
import type { z } from 'zod';
import type { Account, World } from './world';

export type ServiceEnv = {
  Bindings: HttpBindings;
  Variables: { world: World; account: Account };
};

/**
 * One path family, one file: it adds its routes to the app, whose paths start behind `/api/v1`,
 * keeps its records with `perAccount`, and stands in the list of startService.ts.
 */
export type Family = (app: Hono<ServiceEnv>) => void;

/** Ends the request with the service's error body. */
export function refuse(
  status: ContentfulStatusCode,
  detail: unknown,
  headers?: Record<string, string>,
): never {
  throw new HTTPException(status, { res: Response.json({ detail }, { status, headers }) });
}

/** The request's JSON body in the given shape, or 422 with the reasons. */
export async function readBody<T extends z.ZodType>(c: Context, shape: T): Promise<z.output<T>> {
  if (!c.req.header('content-type')?.includes('application/json')) {
    refuse(422, [{ loc: ['body'], msg: 'Ожидается JSON' }]);
  }
  const body = await c.req
    .json()
    .catch(() => refuse(422, [{ loc: ['body'], msg: 'Неверный JSON' }]));
  return checked(shape, body);
}

export function checked<T extends z.ZodType>(shape: T, value: unknown): z.output<T> {
  const result = shape.safeParse(value);
  if (result.success) return result.data;
  const detail = result.error.issues.map(({ path, message }) => ({
    loc: ['body', ...path],
    msg: message,
  }));
  const details = detail.map(({ loc, msg }) => ({ field: loc.join(' → '), message: msg }));
  throw new HTTPException(422, {
    res: Response.json(
      { detail, error: { message: 'Проверьте данные', details } },
      { status: 422 },
    ),
  });
}
