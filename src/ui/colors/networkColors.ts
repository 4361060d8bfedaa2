import { blendOver, makeReadable } from '@/ui/colors/shades';

/** The colours of the networks that posts come from. */
export const NETWORK_COLORS = { vk: '#4C75A3', telegram: '#2AABEE' };

/** A light tint of a colour for a badge or chip that lies on `ground`, with a text in the same colour. */
export function tintLabel(color: string, ground: string) {
  const fill = `${color}18`;
  return { fill, edge: `${color}40`, text: makeReadable(color, [blendOver(fill, ground)]) };
}
