/*
 * Keeps the cover designs and stickers of an account, draws them as PNG files and puts the result
 * in place as a community's cover. The initial designs and the update route both end in
 * updateCover, which stores the file, remembers the replaced cover and swaps page.cover. The
 * restore routes put a remembered cover back and drop the design. A preview is drawn in the same
 * way but stores neither file nor design.
 */
import { randomUUID } from 'node:crypto';
import { z } from 'zod';
import type { CoverDesign } from '@/cover/coverDesign';
import { type Family, readBody, refuse } from '../family';
import { encodePng } from '../pictures/encodePng';
import { absoluteAddress } from '../pictures/pictures';
import { ball, type Points, readPoints } from '../pictures/points';
import { uploadPhoto } from '../posts/uploads';
import { getSettings } from '../settings';
import { withValues } from '../variables';
import { type Account, perAccount, type World } from '../world';
import { COVER_HEIGHT, COVER_WIDTH, Design, drawCover } from './drawCover';
import { communityNumber, getVk } from './getVk';
import type { KeptCommunity } from './vkRecords';

type Sticker = { sticker_id: string; image_b64: string; picture: Points };

/** The account's initial data: designs by community, and colours of the stickers by their ids. */
export type CoverData = {
  designs?: Record<string, CoverDesign>;
  stickers?: Record<string, string>;
};

type Cover = KeptCommunity['cover'];

/**
 * Each handler splits group_id off before the rest is used, so it does not end up in a kept
 * design.
 */
const Request = Design.extend({ group_id: z.string().optional() });

/**
 * Object keys are strings, so they become numbers to match the ids of communities. Each initial
 * design is parsed, so a malformed one throws here and not in the middle of drawing.
 */
const getCovers = perAccount(({ data }) => {
  const { designs = {}, stickers = {} } = (data.cover ?? {}) as CoverData;
  return {
    designs: new Map(
      Object.entries(designs).map(([group, design]) => [Number(group), Design.parse(design)]),
    ),
    stickers: Object.entries(stickers).map(([id, color]) => toSticker(id, ball(color))),
    /** Covers from before: the last one that the user has chosen himself, and the first of all. */
    backups: new Map<number, { drawn: Cover; last: Cover; first: Cover }>(),
  };
});

const toSticker = (sticker_id: string, picture: Points): Sticker => {
  const { width, height, getColor } = picture;
  // encodePng asks by point while getColor expects a share of the side: x 45 in a picture 90 wide
  // becomes 0.5.
  const png = encodePng(width, height, (x, y) => getColor(x / width, y / height));
  // The decoded picture stays beside its base64 text, so that drawing need not decode it again;
  // the list of stickers strips it from the answer.
  return { sticker_id, image_b64: png.toString('base64'), picture };
};

/**
 * Values are put into copies of the blocks, so the kept design still holds the text as it was
 * written and can be filled in anew at the next drawing.
 */
const draw = (account: Account, group: number, { blocks, stickers }: Design) =>
  drawCover(
    {
      blocks: blocks.map((block) => ({ ...block, text: withValues(account, group, block.text) })),
      stickers,
    },
    new Map(getCovers(account).stickers.map(({ sticker_id, picture }) => [sticker_id, picture])),
  );

/** Draws the designs of the account's initial data. */
export function drawCovers(world: World, account: Account) {
  for (const page of getVk(account).communities) {
    const design = getCovers(account).designs.get(page.id);
    if (design) updateCover(world, account, page, design);
  }
}

function updateCover(world: World, account: Account, page: KeptCommunity, design: Design) {
  // A new name for each drawing keeps it from overwriting an earlier file, whose address a backup
  // may still hold.
  const path = `/uploads/${randomUUID()}.png`;
  world.files.set(path, {
    type: 'image/png',
    body: new Uint8Array(draw(account, page.id, design)).buffer,
  });
  const url = absoluteAddress(path);
  const drawn = { enabled: 1, images: [{ url, width: COVER_WIDTH, height: COVER_HEIGHT }] };
  const { designs, backups } = getCovers(account);
  const backup = backups.get(page.id);
  // The comparison is by identity. If the page still shows the object drawn here last time, the
  // older backup stays; any other cover was set by someone else and becomes the new one. Starting
  // from A, drawing B and then C leaves A as last. If D replaces C elsewhere, the next drawing
  // makes D last, while first remains A.
  const last = backup && page.cover === backup.drawn ? backup.last : page.cover;
  backups.set(page.id, { drawn, last, first: backup ? backup.first : page.cover });
  page.cover = drawn;
  designs.set(page.id, design);
}

/** The cover that computers show, with texts and stickers that the service draws on it. */
export const cover: Family = (app) => {
  // Unlike a bare number, this needs a listed community, because the callers change its record. An
  // unlisted numeric id therefore gets the 404.
  function community(account: Account, group_id = getSettings(account).active_group_id ?? '') {
    const group = communityNumber(account, group_id);
    return (
      getVk(account).communities.find(({ id }) => id === group) ??
      refuse(404, 'Сообщество не подключено')
    );
  }

  app.get('/vk/cover/config', (c) => {
    const { id } = community(c.var.account, c.req.query('group_id'));
    // A community without a design gets an empty one, not an error.
    return c.json(getCovers(c.var.account).designs.get(id) ?? { blocks: [], stickers: [] });
  });

  app.post('/vk/cover/preview', async (c) => {
    const { group_id, ...design } = await readBody(c, Request);
    const { id } = community(c.var.account, group_id);
    return c.json({ image_b64: draw(c.var.account, id, design).toString('base64') });
  });

  app.post('/vk/cover/update', async (c) => {
    const { account, world } = c.var;
    const { group_id, ...design } = await readBody(c, Request);
    updateCover(world, account, community(account, group_id), design);
    return c.json({ ok: true });
  });

  for (const [path, which] of [
    ['restore', 'last'],
    ['restore-pristine', 'first'],
  ] as const) {
    app.post(`/vk/cover/${path}`, (c) => {
      const page = community(c.var.account, c.req.query('group_id'));
      const { designs, backups } = getCovers(c.var.account);
      const backup = backups.get(page.id);
      // Without a backup the cover stays as it is and the answer is still ok. The backup is not
      // removed, so restoring twice gives the same cover.
      if (backup) page.cover = backup[which];
      designs.delete(page.id);
      return c.json({ ok: true });
    });
  }

  app.get('/vk/cover/stickers', (c) =>
    c.json({
      stickers: getCovers(c.var.account).stickers.map(({ picture, ...sticker }) => sticker),
    }),
  );

  app.post('/vk/cover/sticker', async (c) => {
    const { url } = await uploadPhoto(c);
    const { body = new ArrayBuffer() } = c.var.world.files.get(url) ?? {};
    // Decoding comes before the list is changed, so a file that cannot be read is answered with
    // 422 and leaves no sticker behind.
    const picture = await readPoints(body).catch(() => refuse(422, 'Подойдёт JPEG или PNG'));
    const sticker_id = randomUUID();
    getCovers(c.var.account).stickers.push(toSticker(sticker_id, picture));
    return c.json({ sticker_id });
  });

  app.delete('/vk/cover/sticker/:id', (c) => {
    const { stickers } = getCovers(c.var.account);
    const index = stickers.findIndex(({ sticker_id }) => sticker_id === c.req.param('id'));
    // Must come before the splice: with index -1 it would remove the last sticker. Designs may go
    // on naming a removed sticker, since drawCover skips ids it has no picture for.
    if (index < 0) refuse(404, 'Такого стикера уже нет');
    stickers.splice(index, 1);
    return c.json({ ok: true });
  });
};
