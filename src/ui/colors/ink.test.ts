import { getStatusStyle } from '@/post/card/StatusBadge';
import { NavAccentColors, withAccent } from '@/ui/colors/accents';
import { getFills, getInk } from '@/ui/colors/ink';
import { DarkColors, LightColors } from '@/ui/colors/palettes';
import { blendOver, contrast } from '@/ui/colors/shades';

const themes = [LightColors, DarkColors].flatMap((palette) =>
  NavAccentColors.map(({ id }) => ({ id, colors: withAccent(palette, id) })),
);

test('texts and icons can be read on every surface, whatever accent is chosen', () => {
  for (const { id, colors } of themes) {
    const { dim, onAccent, ...readable } = getInk(colors);
    for (const [tone, color] of Object.entries(readable)) {
      const least = Math.min(...[colors.bg, colors.g1, colors.g2].map((it) => contrast(color, it)));
      expect([id, tone, least >= 4.5]).toEqual([id, tone, true]);
    }
  }
});

test('so can what stands on a button, which is seen on every ground', () => {
  for (const { id, colors } of themes) {
    const { edge, ...fills } = getFills(colors);
    expect([id, contrast(edge, colors.bg) >= 2]).toEqual([id, true]);
    for (const [name, fill] of Object.entries(fills)) {
      expect([id, name, contrast(colors.onAccent, fill) >= 4.5]).toEqual([id, name, true]);
    }
  }
});

test('so can what stands on a badge', () => {
  for (const { colors } of themes) {
    for (const status of [
      'queued',
      'scheduled',
      'sent',
      'failed',
      'deleted_from_vk',
      'vk_suggested',
    ]) {
      const { bg, fg } = getStatusStyle(status, colors);
      expect(contrast(fg, blendOver(bg, colors.g1))).toBeGreaterThanOrEqual(4.5);
    }
  }
});
