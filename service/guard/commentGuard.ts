/*
 * Serves a community's comment rules, its blacklist and the journal of removed comments. Each
 * route first resolves the group in the path through `community`, so an unconnected one ends with
 * 404 before anything is read or changed. Bans and the journal are tied together: a ban can mark
 * an existing event, and removing a comment adds one. Journal entries go out through `shownEvent`.
 */
import { z } from 'zod';
import { findCommunity } from '@/core/community/communityIds';
import {
  BanRequestSchema,
  BanTermSchema,
  CommentGuardConfigSchema,
  GUARD_NAME_MAX,
  GUARD_TEXT_MAX,
} from '@/records/settings/guard';
import { type Family, readBody, refuse } from '../family';
import { getSettings } from '../settings';
import { ban, findOwner, liftBan, listBans } from '../vk/bans';
import { communityNumber, getVk } from '../vk/getVk';
import { findComment, removeComment } from '../vk/methods/comments';
import type { Account } from '../world';
import { addEvent, getJournal, listEvents, restoreComment, shownEvent } from './journal';
import { describeComment } from './watchComment';

/**
 * Milliseconds, to fit `Date.parse` and `Date.now`.
 */
const HOUR = 3_600_000;
const BANNED_PAGE = 100;

/** A text with a limit in code points. */
const short = (max: number) =>
  z
    .string()
    .refine((text) => [...text].length <= max)
    .nullable();

/**
 * Unknown keys are refused, and name and text must be present, though they may be `null`.
 */
const DeleteAndBan = z.strictObject({
  comment_id: z.int(),
  post_id: z.int(),
  from_id: z.int(),
  term: BanTermSchema,
  from_name: short(GUARD_NAME_MAX),
  text: short(GUARD_TEXT_MAX),
});

/** The rules by which a community's comments are removed, its blacklist, and the journal of what was done. */
export const commentGuard: Family = (app) => {
  const base = '/vk/comment-guard/:group';

  // Gives both the settings entry and the community's number, because the configuration lives in
  // the former while bans and comments go by the latter.
  function community(account: Account, name: string) {
    const entry = findCommunity(getSettings(account).groups, name);
    const group = entry && communityNumber(account, entry.group_id);
    if (!group) refuse(404, 'Сообщество не подключено');
    return { entry, group };
  }

  // Reports whether a token is set, not the token itself.
  const toReply = ({ entry }: ReturnType<typeof community>) => ({
    config: entry.comment_guard,
    community_token_present: Boolean(entry.community_token),
  });

  const checkOwner = (group: number, owner: number) => {
    // Owners that are communities have negative ids, so for group 7 its own id in the blacklist
    // would be -7.
    if (owner === -group) refuse(400, 'Нельзя заблокировать своё сообщество');
  };

  app.get(`${base}/config`, (c) => c.json(toReply(community(c.var.account, c.req.param('group')))));

  app.put(`${base}/config`, async (c) => {
    const found = community(c.var.account, c.req.param('group'));
    // Assigned only after the body has passed its check; a refused body keeps the old rules.
    found.entry.comment_guard = await readBody(c, CommentGuardConfigSchema);
    return c.json(toReply(found));
  });

  app.get(`${base}/banned`, (c) => {
    const { account } = c.var;
    const { group } = community(account, c.req.param('group'));
    const offset = Number(c.req.query('offset') ?? 0);
    const bans = listBans(account, group);
    // Names and photos are looked up for the entries of this page alone.
    const items = bans.slice(offset, offset + BANNED_PAGE).map(({ group_id, ...entry }) => {
      const { name, photo } = findOwner(account, entry.owner_id);
      return { ...entry, name, photo, type: entry.owner_id > 0 ? 'user' : 'group' };
    });
    // Counts the whole blacklist, so the client can tell whether further pages follow.
    return c.json({ items, count: bans.length });
  });

  app.post(`${base}/ban`, async (c) => {
    const { account } = c.var;
    const { group } = community(account, c.req.param('group'));
    const { owner_id, term, event_id } = await readBody(c, BanRequestSchema);
    checkOwner(group, owner_id);
    // Looked up before the ban: if the named event is gone, the request ends with 404 and nobody
    // is banned.
    const event = getJournal(account).find(({ id }) => id === event_id);
    if (event_id && !event) refuse(404, 'Этой записи в журнале уже нет');
    ban(account, group, owner_id, term);
    // The existing event is rewritten instead of a second one being added, so the statistics count
    // it as a ban from now on.
    if (event) Object.assign(event, { action: 'deleted_banned', ban_term: term });
    return c.json({ ok: true });
  });

  // The optional minus admits communities, whose ids are negative.
  app.delete(`${base}/banned/:owner{-?\\d+}`, (c) => {
    const { group } = community(c.var.account, c.req.param('group'));
    const isLifted = liftBan(c.var.account, group, Number(c.req.param('owner')));
    if (!isLifted) refuse(404, 'В чёрном списке его уже нет');
    return c.json({ ok: true });
  });

  app.get(`${base}/events`, (c) => {
    const { account } = c.var;
    const { group } = community(account, c.req.param('group'));
    const { limit = '50', before } = c.req.query();
    const all = listEvents(account, group);
    const since = (time: number) =>
      all.filter(({ created_at }) => Date.parse(created_at) > Date.now() - time);
    // Takes several actions because one figure can cover more than one: an event `deleted_banned`
    // adds to both `deleted` and `banned`.
    const countEvents = (...actions: string[]) =>
      since(7 * 24 * HOUR).filter(({ action }) => actions.includes(action)).length;
    // `before` and `limit` shape the list only; the figures come from all events of the community.
    // Passing the time of the last event shown as `before` gives the next page, without that
    // event.
    return c.json({
      items: all
        .filter(({ created_at }) => !before || created_at < before)
        .slice(0, Number(limit))
        .map(shownEvent),
      failed_24h: since(24 * HOUR).filter(({ action }) => action === 'failed').length,
      stats_7d: {
        deleted: countEvents('deleted', 'deleted_banned'),
        banned: countEvents('deleted_banned'),
        observed: countEvents('observed'),
      },
    });
  });

  const findEvent = (account: Account, name: string, id: string) => {
    const { group } = community(account, name);
    // Searches this community's events, so the id of an event from elsewhere gives 404.
    const event = listEvents(account, group).find((each) => each.id === id);
    return { group, event: event ?? refuse(404, 'Этой записи в журнале уже нет') };
  };

  app.post(`${base}/events/:id/restore`, (c) => {
    const { group, event } = findEvent(c.var.account, c.req.param('group'), c.req.param('id'));
    // The prefix covers `deleted` and `deleted_banned`; events that removed nothing, such as
    // `observed` or `skipped`, are refused too.
    if (!event.action.startsWith('deleted')) refuse(409, 'Комментарий уже восстановлен');
    restoreComment(c.var.account, group, event);
    return c.json(shownEvent(event));
  });

  app.delete(`${base}/events/:id`, (c) => {
    const { event } = findEvent(c.var.account, c.req.param('group'), c.req.param('id'));
    const journal = getJournal(c.var.account);
    // The index has to come from the journal itself, since the list for one community need not
    // have the same positions.
    journal.splice(journal.indexOf(event), 1);
    return c.json({ ok: true });
  });

  app.post(`${base}/comments/delete-and-ban`, async (c) => {
    const { account } = c.var;
    const { group } = community(account, c.req.param('group'));
    // `author` keeps the sender's id, name and text as the client saw them.
    const { comment_id, post_id, term, ...author } = await readBody(c, DeleteAndBan);
    checkOwner(group, author.from_id);
    const vk = getVk(account);
    const comment = findComment(vk, -group, comment_id);
    const told = { group_id: String(group), comment_id, object_id: post_id, ...author };
    const fields = { ...told, text: author.text ?? '' };
    // Nothing is left to remove, so the attempt is only noted as skipped, with the client's own
    // details, and nobody is banned.
    if (!comment || comment.deleted) {
      const skipped = { action: 'skipped', error: 'комментарий уже удалён' } as const;
      return c.json(shownEvent(addEvent(account, { ...fields, ...skipped })));
    }
    // Described before the removal. Where both name a field, the comment as found wins over what
    // the client sent.
    const event = { ...fields, ...describeComment(account, group, comment) };
    removeComment(vk, -group, comment_id);
    ban(account, group, author.from_id, term);
    const done = { action: 'deleted_banned', ban_term: term } as const;
    // The event is written last, when removal and ban have gone through.
    return c.json(shownEvent(addEvent(account, { ...event, ...done })));
  });
};
