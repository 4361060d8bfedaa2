import { randomUUID } from 'node:crypto';
import type { Hono } from 'hono';
import { html } from 'hono/html';
import { z } from 'zod';
import { type Family, readBody, refuse, type ServiceEnv } from '../family';
import { settingsOf } from '../settings';
import { type Account, perWorld } from '../world';
import { ownKey, readCommunityKey } from './vkKeys';
import { vkOf } from './vkOf';

type Login = { account: Account; returnUrl: string; status: 'pending' | 'done' | 'error' };

const loginsOf = perWorld(() => new Map<string, Login>());

const SCOPES = ['wall', 'photos', 'video', 'docs', 'groups', 'stats', 'stories'];

const page = (account: Account) => {
  const own = vkOf(account).people[0];
  return {
    name: `${own?.first_name} ${own?.last_name}`,
    photo_url: own?.photo_200 ?? '',
    scopes: SCOPES,
    groups_without_rights: [],
  };
};

export const vkConnect: Family = (app) => {
  app.post('/vk-connect/vkid/start', async (c) => {
    const body = await readBody(
      c,
      z.object({
        force_account_choice: z.boolean(),
        client: z.literal('android'),
        return_url: z.literal('razude://vk-connected'),
      }),
    );
    const connect_id = randomUUID();
    const login: Login = { account: c.var.account, returnUrl: body.return_url, status: 'pending' };
    loginsOf(c.var.world).set(connect_id, login);
    return c.json({ connect_id, url: `${new URL(c.req.url).origin}/vk-login/${connect_id}` });
  });

  app.get('/vk-connect/vkid/status/:id', (c) => {
    const login = loginsOf(c.var.world).get(c.req.param('id'));
    if (login?.account !== c.var.account) refuse(404, 'Этот вход уже не ждут');
    if (login.status === 'done') return c.json({ status: 'done', ...page(c.var.account) });
    return c.json({ status: login.status, error: login.status === 'error' ? 'cancelled' : null });
  });

  app.on('POST', ['/vk-connect/vkid/reset', '/vk-connect/vkid/disconnect'], (c) => {
    Object.assign(settingsOf(c.var.account), { vk_token: '', vk_auth: null });
    return c.json({ ok: true });
  });

  app.get('/vk-connect/editor-groups', (c) => {
    const { vk_token, groups } = settingsOf(c.var.account);
    if (!vk_token) refuse(409, 'Сначала войдите в VK');
    const items = vkOf(c.var.account).communities.map((community) => {
      const { id, name, photo_100, members_count, screen_name } = community;
      const connected = groups.some(({ group_id }) => [String(id), screen_name].includes(group_id));
      return { id, name, photo_100, members_count, connected, admin_level: 3 };
    });
    return c.json({ items });
  });

  app.post('/verify/vk-token', async (c) => {
    const { token } = await readBody(c, z.object({ token: z.string().min(1).max(1024) }));
    if (token === ownKey) return c.json({ ok: true, is_community: false });
    const key = readCommunityKey(token);
    const community = vkOf(c.var.account).communities.find(({ id }) => id === key?.id);
    if (!key || !community) return c.json({ ok: false, error: 'ВКонтакте не принял ключ' });
    return c.json({
      ok: true,
      is_community: true,
      group_id: community.id,
      group_name: community.name,
      missing_required: key.messages ? [] : ['messages'],
      token,
    });
  });
};

/** Stands in for VK's own page, which the app opens in a browser. */
export function vkLoginPage(app: Hono<ServiceEnv>) {
  const shell = (content: unknown) => html`<!doctype html>
    <html lang="ru">
      <meta charset="utf-8" />
      <meta name="viewport" content="width=device-width" />
      <title>Вход через VK ID</title>
      <style>
        body { font: 17px system-ui, sans-serif; max-width: 340px; margin: 15vh auto; text-align: center }
        img { width: 96px; border-radius: 50% }
        button { font: inherit; width: 100%; margin-top: 12px; padding: 12px; border: 0; border-radius: 10px }
        button[value='done'] { background: #2a5bd7; color: #fff }
      </style>
      ${content}
    </html>`;

  app.get('/vk-login/:id', (c) => {
    const login = loginsOf(c.var.world).get(c.req.param('id'));
    if (login?.status !== 'pending') return c.html(shell('Этот вход уже завершён.'), 404);
    const { name } = page(login.account);
    const photo = '/uploads/drawn/person-1-200x200.svg';
    return c.html(
      shell(
        html`<img src="${photo}" alt="" />
          <h1>${name}</h1>
          <p>Разрешить Razude вести ваши сообщества?</p>
          <form method="post">
            <button name="answer" value="done">Разрешить</button>
            <button name="answer" value="error">Отмена</button>
          </form>`,
      ),
    );
  });

  app.post('/vk-login/:id', async (c) => {
    const login = loginsOf(c.var.world).get(c.req.param('id'));
    if (login?.status !== 'pending') return c.html(shell('Этот вход уже завершён.'), 404);
    const { answer } = await c.req.parseBody();
    login.status = answer === 'done' ? 'done' : 'error';
    if (login.status === 'done') {
      const vk_auth = { kind: 'vkid', community_stats: true, ...page(login.account) };
      Object.assign(settingsOf(login.account), {
        vk_token: ownKey,
        vk_token_invalid_at: null,
        vk_token_invalid_reason: null,
        vk_auth,
      });
    }
    // A phone's browser goes back to the app by its link; any other one is closed by hand.
    return c.html(
      shell(
        html`<p>Готово. Это окно можно закрыть.</p>
          <script>
            if (/Android/.test(navigator.userAgent)) location.href = '${login.returnUrl}';
            else window.close();
          </script>`,
      ),
    );
  });
}
