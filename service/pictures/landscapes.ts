/*
 * Draws hills, a sea or a town as SVG elements, which the caller wraps in an svg of the same size.
 * Each scene begins with sky, which picks the palette and places the sun, and then adds its layers
 * from back to front, because later elements cover earlier ones. All chance comes from the one
 * Random passed in, so adding, removing or moving a draw shifts every number after it and changes
 * the pictures of existing seeds.
 */
import type { Random } from './random';

/**
 * The land colours go from far to near; the last also paints the trees, the shore and the ground.
 */
const SKIES = [
  { top: '#27355f', low: '#f2a57b', sun: '#ffe3b0', land: ['#6d5577', '#4a3c63', '#2b2647'] },
  { top: '#8ec5e8', low: '#e9f4f7', sun: '#fff6d8', land: ['#7fb0a3', '#4f8b7f', '#2c615b'] },
  { top: '#f7c9a9', low: '#fdf0dc', sun: '#ffffff', land: ['#d98f76', '#a65f5c', '#6b3d4b'] },
  { top: '#12203f', low: '#3d5a86', sun: '#f4f1de', land: ['#2b4468', '#1c2f4d', '#101c31'] },
] as const;

function sky(random: Random, width: number, height: number, horizon: number) {
  const colors = random.pick(SKIES);
  const x = random.between(0.2, 0.8) * width;
  const radius = height * random.between(0.06, 0.11);
  // The sun's centre stays above the horizon, at 45 to 80 percent of the way down to it.
  const y = horizon * random.between(0.45, 0.8);
  return {
    colors,
    x,
    art: `<defs><linearGradient id="sky" x1="0" y1="0" x2="0" y2="1"><stop stop-color="${colors.top}"/><stop offset="1" stop-color="${colors.low}"/></linearGradient></defs>
<rect width="${width}" height="${height}" fill="url(#sky)"/>
<circle cx="${x}" cy="${y}" r="${radius * 1.9}" fill="${colors.sun}" opacity=".18"/>
<circle cx="${x}" cy="${y}" r="${radius}" fill="${colors.sun}"/>`,
  };
}

/**
 * Returns a closed path: up the left edge to the level, along six curves to the right edge, then
 * down and back along the bottom. At width 1200 each curve spans 200, with its control point
 * halfway.
 */
function ridge(random: Random, width: number, height: number, level: number, rough: number) {
  const steps = 6;
  let path = `M0 ${height}L0 ${level}`;
  for (let step = 0; step < steps; step += 1) {
    const x = (width / steps) * (step + 1);
    const middle = x - width / steps / 2;
    // The control points stray by the full roughness but the joints by a third of it, which keeps
    // the line near its level.
    path += `Q${middle} ${level + random.between(-rough, rough)} ${x} ${level + random.between(-rough, rough) / 3}`;
  }
  return `${path}L${width} ${height}Z`;
}

export function hills(random: Random, width: number, height: number) {
  const { colors, art } = sky(random, width, height, height * 0.5);
  const layers = colors.land.map((color, index) => {
    // The levels are 52, 67 and 82 percent of the height, so each nearer hill covers the foot of
    // the one behind.
    const level = height * (0.52 + index * 0.15);
    return `<path d="${ridge(random, width, height, level, height * 0.09)}" fill="${color}"/>`;
  });
  const trees = Array.from({ length: 9 }, () => {
    const x = random.between(0, width);
    const size = height * random.between(0.1, 0.2);
    const foot = height * random.between(0.84, 0.98);
    // A triangle drawn from its tip: down to the right corner, across to the left one, and closed.
    return `<path d="M${x} ${foot - size}l${size * 0.28} ${size}h${-size * 0.56}z" fill="${colors.land[2]}"/>`;
  });
  return art + layers.join('') + trees.join('');
}

export function sea(random: Random, width: number, height: number) {
  const horizon = height * random.between(0.5, 0.6);
  const { colors, art, x } = sky(random, width, height, horizon);
  const glitter = Array.from({ length: 8 }, (_, index) => {
    const span = width * random.between(0.04, 0.14);
    // The eight strips lie from 6 to 76 percent of the way from the horizon to the bottom, centred
    // under the sun by the x that sky returns.
    const y = horizon + ((height - horizon) * (index + 0.6)) / 10;
    return `<rect x="${x - span / 2}" y="${y}" width="${span}" height="${height * 0.006}" rx="${height * 0.003}" fill="${colors.sun}" opacity=".55"/>`;
  });
  const boat = width * random.between(0.15, 0.8);
  const size = height * 0.1;
  const shore = ridge(random, width, height, height * 0.9, height * 0.05);
  // The water rectangles are as tall as the whole picture, and what hangs below the bottom edge is
  // cut off by the svg.
  return `${art}<rect y="${horizon}" width="${width}" height="${height}" fill="${colors.land[0]}"/>
<rect y="${horizon + height * 0.16}" width="${width}" height="${height}" fill="${colors.land[1]}" opacity=".55"/>${glitter.join('')}
<path d="M${boat} ${horizon - size}v${size}h${size * 0.6}z" fill="#fff"/><path d="M${boat - size * 0.08} ${horizon - size * 0.75}v${size * 0.75}h${-size * 0.4}z" fill="#fff" opacity=".8"/>
<path d="M${boat - size * 0.6} ${horizon + size * 0.06}h${size * 1.4}l${-size * 0.25} ${size * 0.25}h${-size * 0.9}z" fill="${colors.land[2]}"/>
<path d="${shore}" fill="${colors.land[2]}"/>`;
}

const WALLS = ['#e8b796', '#d98f76', '#f0d6b0', '#9fb8ad', '#c9a0a0', '#7d93a8'] as const;

export function town(random: Random, width: number, height: number) {
  const { colors, art } = sky(random, width, height, height * 0.4);
  const ground = height * 0.9;
  const houses: string[] = [
    `<path d="${ridge(random, width, height, height * 0.55, height * 0.08)}" fill="${colors.land[0]}" opacity=".6"/>`,
  ];
  // The step is at the end of the body, where x grows by the width of the house just drawn, so
  // that the next one touches it. Widths of 13 to 20 percent, from a start just off the left edge,
  // give six to eight houses.
  for (let x = -width * 0.02; x < width; ) {
    const span = width * random.between(0.13, 0.2);
    const tall = height * random.between(0.26, 0.5);
    const top = ground - tall;
    const roof = height * random.between(0.05, 0.12);
    const wall = random.pick(WALLS);
    // The wall with its gable comes first, then the roof over it, which juts out by 4 percent of
    // the house's width on both sides.
    houses.push(
      `<path d="M${x} ${ground}V${top}l${span / 2} ${-roof}l${span / 2} ${roof}V${ground}z" fill="${wall}"/><path d="M${x - span * 0.04} ${top}l${span * 0.54} ${-roof * 1.1}l${span * 0.54} ${roof * 1.1}z" fill="${random.pick(['#8a4b45', '#5e4a5c', '#a8604b'])}"/>`,
    );
    const pane = span * 0.17;
    // A window is 1.25 panes high and starts more than 1.8 above the ground, so over half a pane
    // of wall stays below it.
    for (let row = top + pane * 0.7; row < ground - pane * 1.8; row += pane * 2) {
      for (const column of [0.16, 0.42, 0.68]) {
        const lit = random.between(0, 1) > 0.45;
        houses.push(
          `<rect x="${x + span * column}" y="${row}" width="${pane}" height="${pane * 1.25}" rx="${pane * 0.1}" fill="${lit ? '#ffe6a6' : '#4a5568'}"/>`,
        );
      }
    }
    x += span;
  }
  return `${art}${houses.join('')}<rect y="${ground}" width="${width}" height="${height * 0.1}" fill="${colors.land[2]}"/>`;
}
