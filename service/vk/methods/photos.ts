import { randomUUID } from 'node:crypto';
import type { Hono } from 'hono';
import { refuse, type ServiceEnv } from '../../family';
import { absoluteAddress } from '../../pictures/pictures';
import { perAccount } from '../../world';
import { unixTime } from '../vkRecords';
import { number, type VkMethods, VkRefusal } from './vkMethod';

type SavedPhoto = ReturnType<typeof savedPhoto>;

/** Photos that were sent to VK itself and saved there. */
export const getSavedPhotos = perAccount(() => [] as SavedPhoto[]);

const savedPhoto = (owner_id: number, id: number, url: string) => ({
  id,
  owner_id,
  album_id: -14,
  date: unixTime(),
  text: '',
  has_tags: false,
  access_key: `saved${id}`,
  sizes: [{ type: 'w', width: 1200, height: 800, url: absoluteAddress(url) }],
});

const HASH = 'c0ffee';

export const photos: VkMethods = {
  'photos.getWallUploadServer': {
    key: 'admin',
    run: ({ account, vk, params }) => ({
      album_id: -14,
      upload_url: absoluteAddress(`/vk-upload?key=${account.addressKey}`),
      user_id: vk.people[0]?.id ?? 0,
      ...(params.group_id !== undefined && { group_id: number(params, 'group_id') }),
    }),
  },
  'photos.saveWallPhoto': {
    key: 'admin',
    run: ({ account, params }) => {
      if (params.hash !== HASH) throw new VkRefusal(121, 'Invalid hash');
      const saved = getSavedPhotos(account);
      const group = number(params, 'group_id');
      const photo = savedPhoto(-group, 457_900_000 + saved.length, String(params.photo));
      saved.push(photo);
      return [photo];
    },
  },
};

/** VK's address for uploads: the app sends the picture there without any sign-in. */
export function vkUpload(app: Hono<ServiceEnv>) {
  app.post('/vk-upload', async (c) => {
    if (c.req.header('authorization')) refuse(400, 'The sign-in must not go to VK');
    const { photo } = await c.req.parseBody();
    if (!(photo instanceof File)) return c.json({ error: 'ERR_UPLOAD_NO_FILE' });
    const url = `/uploads/${randomUUID()}.jpg`;
    c.var.world.files.set(url, { type: photo.type, body: await photo.arrayBuffer() });
    return c.json({ server: 1, photo: url, hash: HASH });
  });
}
