/*
 * Connects a VK page to an account by way of a login record kept per world under a random id. The
 * start route creates the record and returns the address of the login page; that page moves the
 * record through its steps and calls connectPage, which writes the key and rights into the
 * account's settings. Meanwhile the status route reports on the same record, for the account that
 * started it. The remaining routes undo the connection, list the communities of the connected page
 * and check a key that was typed in.
 */
import { randomUUID } from 'node:crypto';
import { z } from 'zod';
import { type Family, readBody, refuse } from '../family';
import { getSettings } from '../settings';
import { type Account, perAccount, perWorld } from '../world';
import { ownKey, readCommunityKey } from './demoKeys';
import { getVk } from './getVk';

/**
 * The login page changes this object in place and the status route reads the same one, so it must
 * be shared, not copied. The step matters only while status is pending, and error is filled only
 * when status becomes error.
 */
export type VkLogin = {
  account: Account;
  returnUrl: string;
  /** What VK shows next: its own pages, the rights asked for, and whose account gets them. */
  step: 'choose' | 'allow' | 'confirm';
  /** The VK page among those of `vkPages`. */
  page: number;
  status: 'pending' | 'done' | 'error';
  error: string | null;
};

export const getLogins = perWorld(() => new Map<string, VkLogin>());

const SCOPES = ['wall', 'photos', 'video', 'docs', 'groups', 'stats', 'stories'];

/** The VK page that the account is connected through. */
const getConnectedPage = perAccount(() => ({ page: 0 }));

/** The user's pages at VK: the first runs every community, the second only edits the first of them. */
export function vkPages(account: Account) {
  const { people, communities: all } = getVk(account);
  // is_admin is left out for communities that the user runs, so only an explicit 0 excludes one.
  const communities = all.filter(({ is_admin }) => is_admin !== 0);
  return people.slice(0, 2).map(({ first_name, last_name, photo_200 }, index) => ({
    name: `${first_name} ${last_name}`,
    photo_url: photo_200,
    communities: index === 0 ? communities : communities.slice(0, 1),
    admin_level: index === 0 ? 3 : 2,
  }));
}

/**
 * Worked out from the present settings at each call, so groups connected later are counted too. A
 * page number beyond the list gives an empty page, and then each connected group is without
 * rights.
 */
function getVkAuth(account: Account, page: number) {
  const { name, photo_url, communities } = vkPages(account)[page] ?? {
    name: '',
    photo_url: '',
    communities: [],
  };
  // Settings may name a group by number or by screen name, so both are compared: community 5 with
  // the screen name 'town' matches '5' as well as 'town'.
  const groups_without_rights = getSettings(account)
    .groups.map(({ group_id }) => group_id)
    .filter((id) => !communities.some((one) => [String(one.id), one.screen_name].includes(id)));
  return { name, photo_url, scopes: SCOPES, groups_without_rights };
}

/**
 * Remembers the page for the editor-groups route and merges the key into the settings. Connected
 * groups stay as they are, even those the new page can't run; these are listed in
 * groups_without_rights instead.
 */
export function connectPage({ account, page }: VkLogin) {
  getConnectedPage(account).page = page;
  Object.assign(getSettings(account), {
    vk_token: ownKey,
    vk_token_invalid_at: null,
    vk_token_invalid_reason: null,
    vk_auth: { kind: 'vkid', community_stats: true, ...getVkAuth(account, page) },
  });
}

const disconnected = { vk_token: '', vk_auth: null };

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
    // Without a forced choice the login starts at the first page and goes straight to the question
    // of rights.
    getLogins(c.var.world).set(connect_id, {
      account: c.var.account,
      returnUrl: body.return_url,
      step: body.force_account_choice ? 'choose' : 'allow',
      page: 0,
      status: 'pending',
      error: null,
    });
    // Built on the origin of this request, so the browser reaches the service at the address that
    // the app used.
    return c.json({ connect_id, url: `${new URL(c.req.url).origin}/vk-login/${connect_id}` });
  });

  app.get('/vk-connect/vkid/status/:id', (c) => {
    const login = getLogins(c.var.world).get(c.req.param('id'));
    // An unknown id gives undefined, which differs from the account as well, so a missing login
    // and another account's login get the same answer.
    if (login?.account !== c.var.account) refuse(404, 'Этот вход уже не ждут');
    const { status, error, page } = login;
    return c.json({ status, error, ...(status === 'done' && getVkAuth(login.account, page)) });
  });

  app.post('/vk-connect/vkid/disconnect', (c) => {
    Object.assign(getSettings(c.var.account), disconnected);
    return c.json({ ok: true });
  });

  app.post('/vk-connect/vkid/reset', (c) => {
    if (c.var.account.data.role === 'member') refuse(403, 'Сброс доступен только владельцу');
    // Unlike disconnect, this also forgets the connected groups and the active one.
    Object.assign(getSettings(c.var.account), {
      ...disconnected,
      groups: [],
      active_group_id: null,
    });
    return c.json({ ok: true });
  });

  app.get('/vk-connect/editor-groups', (c) => {
    const { vk_token, groups } = getSettings(c.var.account);
    if (!vk_token) refuse(409, 'Сначала войдите в VK');
    // The index that connectPage stored, or 0 if no login has finished for this account.
    const page = vkPages(c.var.account)[getConnectedPage(c.var.account).page];
    const items = page?.communities.map(({ id, name, photo_100, members_count, screen_name }) => ({
      id,
      name,
      photo_100,
      members_count,
      connected: groups.some(({ group_id }) => [String(id), screen_name].includes(group_id)),
      admin_level: page.admin_level,
    }));
    return c.json({ items: items ?? [] });
  });

  app.post('/verify/vk-token', async (c) => {
    const { token } = await readBody(c, z.object({ token: z.string().min(1).max(1024) }));
    if (token === ownKey) return c.json({ ok: true, is_community: false });
    // An unreadable key and a key for an unknown community both end in ok false, not in an HTTP
    // error. A key without the right to messages is still accepted, with that right named in
    // missing_required.
    const key = readCommunityKey(token);
    const community = getVk(c.var.account).communities.find(({ id }) => id === key?.id);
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
