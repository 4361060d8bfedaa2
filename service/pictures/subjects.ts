/*
 * Draws a soup, a pie, a cat, a dog and a person as strings of SVG elements with no svg root
 * around them. Places, colours and scatter come from the passed random, so the order and number of
 * draws decide the picture: a draw that is added or moved changes what the later ones get. Each
 * string starts with a background of full size and paints forward, since later SVG elements cover
 * earlier ones. Lengths are shares of a size taken from the shorter side, which lets a drawing
 * scale with the image.
 */
import type { Random } from './random';

const TABLES = ['#e9d8c3', '#cfded8', '#f1c9b4', '#d8d3e6', '#34444f'] as const;
/**
 * soup reads a row by position: the broth circle, the shape lying on it, then the scattered bits.
 */
const SOUPS = [
  ['#b5314a', '#f3ece2', '#6b9b52'],
  ['#e39a3b', '#f8e6b8', '#4f7f45'],
  ['#7f9a4c', '#e5eec8', '#c9553d'],
] as const;

export function soup(random: Random, width: number, height: number) {
  const x = width * random.between(0.42, 0.58);
  const y = height / 2;
  const size = Math.min(width, height) * 0.36;
  const [broth, cream, green] = random.pick(SOUPS);
  // A bit lies at most 0.6 of size from the middle and reaches 0.07 * 1.6 = 0.112 further, so it
  // ends at 0.712, just inside the broth's radius of 0.72. Raising either range lets bits spill
  // onto the plate.
  const bits = Array.from({ length: 16 }, () => {
    const angle = random.between(0, Math.PI * 2);
    const far = size * random.between(0.2, 0.6);
    const bit = size * random.between(0.03, 0.07);
    // SVG rotates in degrees and angle is in radians; 57 is close enough to 180 / π to point the
    // long axis away from the middle.
    return `<ellipse cx="${x + Math.cos(angle) * far}" cy="${y + Math.sin(angle) * far}" rx="${bit * 1.6}" ry="${bit}" transform="rotate(${angle * 57} ${x + Math.cos(angle) * far} ${y + Math.sin(angle) * far})" fill="${green}"/>`;
  });
  return `${table(random, width, height)}${plate(x, y, size)}
<circle cx="${x}" cy="${y}" r="${size * 0.72}" fill="${broth}"/>
<path d="M${x - size * 0.3} ${y}q${size * 0.05} ${-size * 0.35} ${size * 0.35} ${-size * 0.22}q${size * 0.3} ${size * 0.15} ${size * 0.1} ${size * 0.36}q${-size * 0.4} ${size * 0.2} ${-size * 0.45} ${-size * 0.14}z" fill="${cream}"/>${bits.join('')}`;
}

export function pie(random: Random, width: number, height: number) {
  const x = width * random.between(0.42, 0.58);
  const y = height / 2;
  const size = Math.min(width, height) * 0.36;
  const filling = random.pick(['#8e2f4d', '#c7502f', '#5d4b8a', '#d88a2d']);
  const berries = Array.from({ length: 26 }, () => {
    const angle = random.between(0, Math.PI * 2);
    // The square root spreads berries evenly over the area instead of crowding them in the middle.
    // A draw of 0.09 gives 0.3 of size, and the top of the range, 0.36, gives 0.6.
    const far = size * Math.sqrt(random.between(0, 0.36));
    return `<circle cx="${x + Math.cos(angle) * far}" cy="${y + Math.sin(angle) * far}" r="${size * 0.075}" fill="${filling}" stroke="#fff" stroke-opacity=".25" stroke-width="${size * 0.015}"/>`;
  });
  // Neighbouring circles are about 0.216 of size apart and 0.24 wide, so 22 of them close into a
  // ring without gaps. Fewer circles or a smaller radius would open it. The filling discs are
  // painted later and hide the inner half.
  const crust = Array.from({ length: 22 }, (_, index) => {
    const angle = (index / 22) * Math.PI * 2;
    return `<circle cx="${x + Math.cos(angle) * size * 0.76}" cy="${y + Math.sin(angle) * size * 0.76}" r="${size * 0.12}" fill="#dca05a"/>`;
  });
  return `${table(random, width, height)}${plate(x, y, size)}${crust.join('')}
<circle cx="${x}" cy="${y}" r="${size * 0.74}" fill="#e8b36c"/><circle cx="${x}" cy="${y}" r="${size * 0.66}" fill="#f2d3a0"/>${berries.join('')}`;
}

function table(random: Random, width: number, height: number) {
  const cloth = random.pick(TABLES);
  // Seven stripes fill every other one of 14 columns. With a width of 280 a stripe is 20 wide and
  // they start at 0, 40 and so on up to 240.
  const stripe = width / 14;
  const lines = Array.from(
    { length: 7 },
    (_, index) =>
      `<rect x="${index * stripe * 2}" width="${stripe}" height="${height}" fill="#fff" opacity=".12"/>`,
  );
  return `<rect width="${width}" height="${height}" fill="${cloth}"/>${lines.join('')}`;
}

/**
 * The first circle has no fill, which SVG paints black; faint and moved down by 0.07 of size, it
 * shows as a shadow under the plate.
 */
const plate = (x: number, y: number, size: number) =>
  `<circle cx="${x}" cy="${y + size * 0.07}" r="${size}" opacity=".16"/><circle cx="${x}" cy="${y}" r="${size}" fill="#fdfbf7"/><circle cx="${x}" cy="${y}" r="${size * 0.82}" fill="#efe9df"/>`;

/**
 * Each row pairs the coat with the lighter colour of chest and muzzle. portrait picks the row
 * once, so body and head match.
 */
const COATS = [
  ['#e39b57', '#fbe9d0'],
  ['#5c5f6b', '#e7e8ec'],
  ['#3a3340', '#8b7f8f'],
  ['#d9c4a5', '#fffaf0'],
  ['#9a6a4a', '#f3e0c8'],
] as const;
const ROOMS = ['#b9d3cf', '#f4cfae', '#cdbfe0', '#a9c4e0', '#f0d98c'] as const;

export function cat(random: Random, width: number, height: number) {
  const { x, y, size, coat, light, art } = portrait(random, width, height);
  // side is -1 or 1 and multiplies only the horizontal offsets, so one path serves both ears as
  // mirror images.
  const ear = (side: number) =>
    `<path d="M${x + side * size * 0.92} ${y - size * 0.1}L${x + side * size * 0.8} ${y - size * 1.25}L${x + side * size * 0.12} ${y - size * 0.8}z" fill="${coat}"/><path d="M${x + side * size * 0.78} ${y - size * 0.5}L${x + side * size * 0.72} ${y - size * 1.02}L${x + side * size * 0.38} ${y - size * 0.78}z" fill="#eba7a0"/>`;
  // Two slopes on two sides give four whiskers. SVG's y grows downwards, so -0.06 rises and 0.08
  // falls.
  const whiskers = [-0.06, 0.08].flatMap((drop) =>
    [-1, 1].map(
      (side) =>
        `<path d="M${x + side * size * 0.42} ${y + size * 0.4}l${side * size * 0.75} ${size * drop}" stroke="#fff" stroke-width="${size * 0.025}" opacity=".8"/>`,
    ),
  );
  // The ears come before the head, which covers their lower ends. art must stay first, as its
  // background would hide whatever stands before it.
  return `${art}${ear(-1)}${ear(1)}<ellipse cx="${x}" cy="${y}" rx="${size}" ry="${size * 0.88}" fill="${coat}"/>
<ellipse cx="${x}" cy="${y + size * 0.42}" rx="${size * 0.5}" ry="${size * 0.38}" fill="${light}"/>${eyes(x, y, size, '#7fb069')}
<path d="M${x - size * 0.1} ${y + size * 0.2}h${size * 0.2}l${-size * 0.1} ${size * 0.12}z" fill="#d9776f"/>${whiskers.join('')}`;
}

export function dog(random: Random, width: number, height: number) {
  const { x, y, size, coat, light, art } = portrait(random, width, height);
  // The black layer under the see-through coat colour darkens the ear: over the head 0.7 + 0.3 *
  // 0.65 leaves about 0.9 of the coat's brightness. Without it the ear would vanish against the
  // head. The turn of 16 degrees moves the lower end outwards on both sides.
  const ear = (side: number) =>
    `<ellipse cx="${x + side * size * 0.9}" cy="${y}" rx="${size * 0.3}" ry="${size * 0.68}" transform="rotate(${side * -16} ${x + side * size * 0.9} ${y})" fill="#000" opacity=".35"/><ellipse cx="${x + side * size * 0.9}" cy="${y}" rx="${size * 0.3}" ry="${size * 0.68}" transform="rotate(${side * -16} ${x + side * size * 0.9} ${y})" fill="${coat}" opacity=".7"/>`;
  // Unlike the cat's, these ears lie over the head, so they follow it. The smaller size passed to
  // eyes shrinks them and also brings them closer together.
  return `${art}<ellipse cx="${x}" cy="${y}" rx="${size * 0.86}" ry="${size}" fill="${coat}"/>${ear(-1)}${ear(1)}
<ellipse cx="${x}" cy="${y + size * 0.45}" rx="${size * 0.52}" ry="${size * 0.46}" fill="${light}"/>${eyes(x, y, size * 0.9, '#6b4a35')}
<ellipse cx="${x}" cy="${y + size * 0.25}" rx="${size * 0.18}" ry="${size * 0.13}" fill="#2d2730"/>
<path d="M${x - size * 0.14} ${y + size * 0.6}q${size * 0.14} ${size * 0.1} ${size * 0.28} 0v${size * 0.16}q${-size * 0.14} ${size * 0.22} ${-size * 0.28} 0z" fill="#e2726c"/>`;
}

function portrait(random: Random, width: number, height: number) {
  const size = Math.min(width, height) * 0.27;
  // Only a wide image moves the animal sideways. A tall or square one keeps it in the middle and
  // skips this draw, so the same random can then give another coat and room.
  const x = width * (width > height ? random.between(0.36, 0.64) : 0.5);
  const y = height * 0.5;
  const [coat, light] = random.pick(COATS);
  const room = random.pick(ROOMS);
  // The body and chest stand on the bottom edge. In both paths "t" mirrors the control point of
  // the "q" before it, which makes the right half match the left.
  const art = `<rect width="${width}" height="${height}" fill="${room}"/><circle cx="${width * 0.14}" cy="${height * 0.2}" r="${height * 0.3}" fill="#fff" opacity=".16"/><circle cx="${width * 0.9}" cy="${height * 0.72}" r="${height * 0.24}" fill="#fff" opacity=".14"/><path d="M${x - size * 1.1} ${height}q${size * 0.2} ${-size * 1.3} ${size * 1.1} ${-size * 1.3}t${size * 1.1} ${size * 1.3}z" fill="${coat}"/><path d="M${x - size * 0.5} ${height}q${size * 0.1} ${-size * 0.8} ${size * 0.5} ${-size * 0.8}t${size * 0.5} ${size * 0.8}z" fill="${light}"/>`;
  return { x, y, size, coat, light, art };
}

/**
 * The pieces are joined by hand because an array put into a template string would bring commas
 * with it.
 */
const eyes = (x: number, y: number, size: number, color: string) =>
  [-1, 1]
    .map((side) => {
      const eye = x + side * size * 0.42;
      // The highlight is moved to the right in both eyes, not mirrored, so the light seems to come
      // from one side.
      return `<circle cx="${eye}" cy="${y - size * 0.08}" r="${size * 0.17}" fill="${color}"/><circle cx="${eye}" cy="${y - size * 0.08}" r="${size * 0.1}" fill="#1d1a22"/><circle cx="${eye + size * 0.05}" cy="${y - size * 0.13}" r="${size * 0.04}" fill="#fff"/>`;
    })
    .join('');

const SKIN = ['#f3c9a8', '#e6b18c', '#f7d9c0', '#c98f6b'] as const;
const HAIR = ['#4a3428', '#2b2228', '#b9793f', '#d9b26a', '#7a3b2e', '#8b8b93'] as const;
const CLOTHES = ['#6b8f9c', '#c7695a', '#4d6a54', '#d3a04c', '#7a648f', '#3d4a63'] as const;

export function person(random: Random, width: number, height: number) {
  const x = width / 2;
  const y = height * 0.43;
  const size = Math.min(width, height) * 0.2;
  const hair = random.pick(HAIR);
  const skin = random.pick(SKIN);
  const long = random.between(0, 1) > 0.5;
  // This hair goes behind the neck and face. The long form falls to 1.9 of size below the middle
  // of the face, the short one is a circle that shows around the head.
  const back = long
    ? `<path d="M${x - size * 1.2} ${y + size * 1.9}V${y}a${size * 1.2} ${size * 1.25} 0 0 1 ${size * 2.4} 0V${y + size * 1.9}z" fill="${hair}"/>`
    : `<circle cx="${x}" cy="${y - size * 0.16}" r="${size * 1.1}" fill="${hair}"/>`;
  // The room and the clothes are picked while this string is built, from left to right, so they
  // are the last two draws. The fringe follows the face because it has to cover the forehead.
  return `<rect width="${width}" height="${height}" fill="${random.pick(ROOMS)}"/>${back}
<rect x="${x - size * 0.34}" y="${y + size * 0.6}" width="${size * 0.68}" height="${size}" fill="${skin}"/>
<path d="M${x - size * 2} ${height}q0 ${-size * 1.6} ${size * 1.5} ${-size * 1.6}h${size}q${size * 1.5} 0 ${size * 1.5} ${size * 1.6}z" fill="${random.pick(CLOTHES)}"/>
<ellipse cx="${x}" cy="${y + size * 0.1}" rx="${size * 0.86}" ry="${size}" fill="${skin}"/>
<path d="M${x - size * 0.95} ${y}a${size * 0.95} ${size} 0 0 1 ${size * 1.9} 0q${-size * 0.4} ${-size * 0.5} ${-size * 1.1} ${-size * 0.55}q${-size * 0.3} ${size * 0.45} ${-size * 0.8} ${size * 0.55}z" fill="${hair}"/>
<circle cx="${x - size * 0.32}" cy="${y + size * 0.15}" r="${size * 0.08}" fill="#2d2730"/><circle cx="${x + size * 0.32}" cy="${y + size * 0.15}" r="${size * 0.08}" fill="#2d2730"/>
<path d="M${x - size * 0.28} ${y + size * 0.55}q${size * 0.28} ${size * 0.25} ${size * 0.56} 0" fill="none" stroke="#a8524a" stroke-width="${size * 0.08}" stroke-linecap="round"/>`;
}
