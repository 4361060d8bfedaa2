import type { Hono } from 'hono';
import type { ServiceEnv } from '../family';
import { hills, sea, town } from './landscapes';
import { seededRandom } from './random';
import { cat, dog, person, pie, soup } from './subjects';

const SCENES = { cat, dog, hills, person, pie, sea, soup, town };
export type Scene = keyof typeof SCENES;

// A placeholder for the address by which a client reaches the service: a phone's differs from a
// browser's.
const ORIGIN = 'service-origin:';

/** The address of a drawn picture; each number gives another picture of the scene. */
export const picture = (scene: Scene, number: number, width = 1200, height = 800) =>
  `${ORIGIN}/uploads/drawn/${scene}-${number}-${width}x${height}.svg`;

/** The longer sides of the sizes in which VK offers a picture, whichever of them its record names. */
const OFFERED = [32, 48, 72, 108, 160, 240, 360, 480, 540, 640, 720, 1080, 1280, 1440, 2560];

/**
 * A picture in VK's sizes. All have the same address, as VK's newer ones do: `as` lists what is offered, and `cs` chooses
 * from it.
 */
export function picturesOfSizes(
  scene: Scene,
  number: number,
  [width, height]: readonly [number, number],
  sides: readonly number[],
) {
  const scaleTo = (side: number) => {
    const scale = side / Math.max(width, height);
    return { width: Math.round(width * scale), height: Math.round(height * scale) };
  };
  const toText = (size: { width: number; height: number }) => `${size.width}x${size.height}`;
  const sizes = sides.map(scaleTo);
  const offered = OFFERED.map((side) => toText(scaleTo(side)));
  const largest = sizes.at(-1) ?? { width, height };
  const address = `${picture(scene, number, largest.width, largest.height)}?quality=95&as=${offered}&from=bu`;
  return sizes.map((size) => ({ url: `${address}&cs=${toText(size)}`, ...size }));
}

/** The full address of a file that the service stores as a path. */
export const absoluteAddress = (url: string) => (url.startsWith('/') ? ORIGIN + url : url);

export function pictures(app: Hono<ServiceEnv>) {
  app.use(async (c, next) => {
    await next();
    if (!c.res.headers.get('content-type')?.startsWith('application/json')) return;
    const text = await c.res.text();
    const origin = new URL(c.req.url).origin;
    c.res = new Response(text.replaceAll(ORIGIN, origin), c.res);
  });

  app.get('/uploads/drawn/:name{\\w+-\\d+-\\d+x\\d+\\.svg}', (c) => {
    const [scene, number, size] = c.req.param('name').replace('.svg', '').split('-');
    const chosen = c.req.query('cs') ?? size ?? '';
    const [width, height] = chosen.split('x').map(Number) as [number, number];
    if (!isScene(scene)) return c.notFound();
    const art = SCENES[scene](seededRandom(`${scene}${number}`), width, height);
    const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${art}</svg>`;
    return c.body(svg, 200, { 'Content-Type': 'image/svg+xml', 'Cache-Control': 'max-age=86400' });
  });
}

const isScene = (name: string | undefined): name is Scene => name !== undefined && name in SCENES;
