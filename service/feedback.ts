/*
 * Accepts a feedback form over HTTP and answers whether it is acceptable; the content is not kept.
 * The checks run in order, and the first that fails ends the request with 422, because `refuse`
 * throws.
 */
import { type Family, refuse } from './family';

export const feedback: Family = (app) => {
  app.post('/feedback/submit', async (c) => {
    if (!c.req.header('content-type')?.startsWith('multipart/form-data')) {
      refuse(422, [{ loc: ['body'], msg: 'Ожидается форма' }]);
    }
    const { message, category, screenshot } = await c.req.parseBody();
    if (typeof message !== 'string' || !message.trim()) refuse(422, 'Напишите сообщение');
    if (!['bug', 'feature', 'question'].includes(String(category))) {
      refuse(422, 'Неизвестная категория');
    }
    if (screenshot !== undefined && !isImage(screenshot))
      refuse(422, 'Снимок должен быть картинкой');
    return c.json({ ok: true });
  });
};

/**
 * Text sent in the field is no `File` and is refused.
 */
const isImage = (value: unknown) => value instanceof File && /^image\/(png|jpeg)$/.test(value.type);
