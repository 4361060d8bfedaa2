/*
 * Supplies the cover design of the demo town and the stickers of the account. Every text block
 * starts from one shared base and overrides what differs. A sticker in the design points by
 * `sticker_id` to a key of the account's stickers, so the two must be renamed together.
 */
import { createBlock } from '@/cover/coverBlock';
import type { CoverData } from '../vk/cover';
import { TOWN } from './communities';

const block = { ...createBlock(0), y_pct: 50, font_size: 48 };

/**
 * Added to the present moment at each call, so the fair's block is still due to be shown when the
 * demo starts.
 */
const WEEK = 7 * 86_400_000;

/** What is drawn on the cover of the demo account's town, and the account's stickers. */
export const demoCover = (): CoverData => ({
  designs: {
    [TOWN]: {
      blocks: [
        { ...block, text: 'Город у моря', y_pct: 10, font_size: 100, bold: true, backdrop: false },
        { ...block, text: 'Море {температура_моря}°\nВетер {ветер} м/с', x_pct: 15 },
        {
          ...block,
          text: 'Ярмарка в субботу с 10 до 16',
          y_pct: 90,
          color: '#000000',
          backdrop_color: '#fbbf24',
          backdrop_opacity: 240,
          hide_at: new Date(Date.now() + WEEK).toISOString(),
        },
      ],
      stickers: [
        { sticker_id: 'sun', x_pct: 85, y_pct: 20, scale_pct: 100, layer: 'below' },
        { sticker_id: 'wave', x_pct: 90, y_pct: 75, scale_pct: 75, layer: 'above' },
      ],
    },
  },
  stickers: { sun: '#eab308', wave: '#06b6d4', heart: '#e11d48' },
});
