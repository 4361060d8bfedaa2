/*
 * Creates accounts, signs them in and out, and removes them. The routes of `signIn` find the
 * account through the mail address or refresh token in the body; those of `ownAccount` need
 * `c.var.account` to be set before they run. Accounts and tokens live in the `world`, and the code
 * after each `refuse` relies on it not returning.
 */
import { z } from 'zod';
import { type Family, readBody, refuse } from './family';
import { countOpenReports } from './ord';

/** No mail leaves this machine, so the letter's code is always the same. */
export const MAIL_CODE = '123456';

const Email = z.email('Проверьте адрес почты');
const Password = z
  .string('Введите пароль')
  .min(6, 'Пароль слишком короткий: нужно минимум 6 символов')
  .max(128, 'Пароль слишком длинный');
/**
 * Only `true` passes: `false` or a missing field is refused with this message.
 */
const Consent = z.literal(true, 'Нужно согласие с условиями');

const Register = z.object({
  name: z.string().min(2, 'Имя слишком короткое').max(255),
  email: Email,
  password: Password,
  terms_accepted: Consent,
  data_processing_consent: Consent,
});

export const signIn: Family = (app) => {
  app.post('/auth/register', async (c) => {
    const body = await readBody(c, Register);
    const { world } = c.var;
    // Must come before the account is created, since sign-in and reset look accounts up by address
    // alone.
    if (world.byEmail(body.email)) refuse(409, 'Аккаунт с такой почтой уже есть');
    const data = { settings: { secretary_bot_enabled: true } };
    return c.json(world.issueTokens(world.createAccount({ ...body, data })), 201);
  });

  app.post('/auth/login', async (c) => {
    // The length rule for new passwords is left out, so a short wrong one gets the same 401 as any
    // other.
    const body = await readBody(c, z.object({ email: Email, password: z.string().min(1) }));
    const account = c.var.world.byEmail(body.email);
    // For an unknown address the left side is undefined, which never equals a string, so both
    // mistakes get one answer.
    if (account?.password !== body.password) refuse(401, 'Неверная почта или пароль');
    return c.json(c.var.world.issueTokens(account));
  });

  app.post('/auth/refresh', async (c) => {
    const body = await readBody(c, z.object({ refresh_token: z.string().min(1) }));
    const account = c.var.world.useRefreshToken(body.refresh_token);
    if (!account) refuse(401, 'Вход устарел, войдите снова');
    return c.json(c.var.world.issueTokens(account));
  });

  app.post('/auth/password/forgot', async (c) => {
    // The answer is the same whether or not the address has an account.
    await readBody(c, z.object({ email: Email }));
    return c.json({ ok: true });
  });

  app.post('/auth/password/reset', async (c) => {
    const body = await readBody(
      c,
      z.object({ email: Email, code: z.string(), new_password: Password }),
    );
    const account = c.var.world.byEmail(body.email);
    if (!account || body.code !== MAIL_CODE) refuse(400, 'Неверный или устаревший код');
    account.password = body.new_password;
    // Whoever was signed in with the old password has to sign in again; this answer brings no new
    // tokens.
    c.var.world.endTokens(account);
    return c.json({ ok: true });
  });
};

export const ownAccount: Family = (app) => {
  app.get('/auth/me', (c) => {
    const { id, email, name, tenantId, data } = c.var.account;
    return c.json({
      id,
      email,
      role: data.role ?? 'owner',
      tenant_id: tenantId,
      tenant_name: name,
    });
  });

  app.post('/auth/logout-all', (c) => {
    // The whole account is passed, not this call's token, so nothing here spares the device that
    // asks.
    c.var.world.endTokens(c.var.account);
    return c.json({ ok: true });
  });

  // `data.deletion` is spread last, so it overrides the figures above; when it is undefined they
  // stay.
  app.get('/auth/account/deletion-summary', (c) =>
    c.json({
      ad_timers: 0,
      ord_reports_open: countOpenReports(c.var.account),
      payments: 0,
      keep_days: 1095,
      password_required: true,
      ...(c.var.account.data.deletion as object | undefined),
    }),
  );

  app.delete('/auth/account', async (c) => {
    const body = await readBody(c, z.object({ password: z.string().max(128) }));
    // The app follows a 401 with a token refresh; 403 says that the sign-in itself is fine.
    if (body.password !== c.var.account.password) refuse(403, 'Неверный пароль');
    c.var.world.removeAccount(c.var.account);
    return c.json({ ok: true });
  });
};
