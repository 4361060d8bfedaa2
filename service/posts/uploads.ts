import { randomUUID } from 'node:crypto';
import type { Context, Hono } from 'hono';
import { refuse, type ServiceEnv } from '../family';

/** Stores the uploaded file of a form as long as the service runs. */
async function keepUpload(c: Context<ServiceEnv>, kind: RegExp, wrong: string) {
  if (!c.req.header('content-type')?.startsWith('multipart/form-data')) {
    refuse(422, [{ loc: ['body'], msg: 'Ожидается форма с файлом' }]);
  }
  const { file } = await c.req.parseBody();
  if (!(file instanceof File)) refuse(422, [{ loc: ['body', 'file'], msg: 'Нет файла' }]);
  if (!kind.test(file.type)) refuse(422, wrong);
  const named = /\.(\w+)$/.exec(file.name)?.[1]?.toLowerCase() ?? file.type.replace(/.*\//, '');
  const ext = named === 'jpeg' ? 'jpg' : named;
  const url = `/uploads/${randomUUID().replaceAll('-', '')}.${ext}`;
  c.var.world.files.set(url, { type: file.type, body: await file.arrayBuffer() });
  return { url, title: file.name, ext };
}

export const uploadPhoto = (c: Context<ServiceEnv>) => keepUpload(c, /^image\//, 'Это не картинка');
export const uploadDocument = (c: Context<ServiceEnv>) => keepUpload(c, /./, '');
export const uploadVideo = (c: Context<ServiceEnv>) => keepUpload(c, /^video\//, 'Это не видео');

/** Uploaded files are open to whoever has the address, as pictures in the app send no token. */
export function uploadedFiles(app: Hono<ServiceEnv>) {
  app.get('/uploads/:name', (c) => {
    const file = c.var.world.files.get(c.req.path);
    return file ? c.body(file.body, 200, { 'Content-Type': file.type }) : c.notFound();
  });
}
