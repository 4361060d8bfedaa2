import { api } from '@/core/api/api';
import { validateReply } from '@/core/api/validateReply';
import { isDeepEqual } from '@/core/isDeepEqual';
import { isObject, listReader, recordReader } from '@/records/recordReader';
import { type CoverBlock, createBlock } from './coverBlock';

/** A sticker of the gallery on the cover. */
export type StickerPlacement = {
  sticker_id: string;
  /** Percent across and down the cover. */
  x_pct: number;
  y_pct: number;
  /** Percent of the sticker's own size. */
  scale_pct: number;
  /** "below" the texts or "above" them. */
  layer: string;
};

/** The texts and stickers that the service draws on a community's cover. */
export type CoverDesign = { blocks: CoverBlock[]; stickers: StickerPlacement[] };

export const createDesign = (): CoverDesign => ({ blocks: [createBlock(0)], stickers: [] });

export const createPlacement = (sticker_id: string): StickerPlacement => ({
  sticker_id,
  x_pct: 50,
  y_pct: 50,
  scale_pct: 100,
  layer: 'below',
});

const readBlocks = listReader(
  recordReader<CoverBlock>(() => true, { ...createBlock(0), hide_at: readMoment }),
);
const readStickers = listReader(
  recordReader<StickerPlacement>(({ sticker_id }) => sticker_id, {
    ...createPlacement(''),
    // Goes back as it came, whatever the service uses as an id.
    sticker_id: (id) => id as string,
  }),
);

/** Returns a moment as the app writes it, so that a stored design equals the one that was sent. */
function readMoment(moment: unknown): string | null {
  const time = new Date(typeof moment === 'string' ? moment : Number.NaN);
  return Number.isNaN(time.getTime()) ? null : time.toISOString();
}

/** A community without a design gets a new one. */
function readDesign(data: unknown): CoverDesign | undefined {
  if (!isObject(data)) return undefined;
  const blocks = readBlocks(data.blocks);
  return {
    blocks: blocks.length > 0 ? blocks : createDesign().blocks,
    stickers: readStickers(data.stickers),
  };
}

export const getDesignKey = (groupId: string) => ['vk-cover-design', groupId];

/** Loads the design that is on the community's cover. */
export async function fetchDesign(group_id: string): Promise<CoverDesign> {
  const { data } = await api.get('/vk/cover/config', { params: { group_id } });
  return validateReply(data, readDesign);
}

/** False for a design that would leave the cover as it is. */
export const hasContent = ({ blocks, stickers }: CoverDesign): boolean =>
  stickers.length > 0 || blocks.some(({ text }) => text.trim() !== '');

/** True when `stored` is the design that was `sent`. The service may add fields of its own. */
export const isSameDesign = (stored: CoverDesign, sent: CoverDesign): boolean =>
  isSameList(stored.blocks, sent.blocks) && isSameList(stored.stickers, sent.stickers);

const isSameList = (stored: readonly object[], sent: readonly object[]) =>
  stored.length === sent.length &&
  stored.every((each, index) => isDeepEqual(each, { ...each, ...sent[index] }));

/** Swaps an entry with its neighbour; a step beyond either end changes nothing. */
export function moveEntry<T>(list: readonly T[], index: number, step: number): T[] {
  const moved = [...list];
  const [entry] = moved.splice(index, 1);
  const target = index + step;
  if (entry === undefined || target < 0 || target >= list.length) return [...list];
  moved.splice(target, 0, entry);
  return moved;
}

export const replaceEntry = <T extends object>(
  list: readonly T[],
  index: number,
  changes: Partial<T>,
): T[] => list.map((each, place) => (place === index ? { ...each, ...changes } : each));

export const removeEntry = <T>(list: readonly T[], index: number): T[] =>
  list.filter((_, place) => place !== index);
