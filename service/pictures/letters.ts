/*
 * Turns the letters of a TrueType font into outlines made of straight lines. readLetters loads the
 * file, locates its tables and returns a function that takes a letter through findGlyph to a glyph
 * number, through readGlyph to its outlines, and then scales them to the font size. Curves are
 * flattened by bend on the way. Finished letters are kept in a map, so callers asking for the same
 * letter share one object and must not change it.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { moveShape, type Shape } from './shapes';

export type Letters = ReturnType<typeof readLetters>;

/** Reads the outlines of letters from one of the app's fonts, a TrueType file; a length of 1 is the font size. */
export function readLetters(name: string) {
  const file = readFileSync(join(__dirname, '../../assets/fonts', `${name}.ttf`));
  const word = (place: number) => file.readUInt16BE(place);
  const signed = (place: number) => file.readInt16BE(place);

  // The table list starts at byte 12 with 16 bytes an entry: a tag of four letters first, and the
  // table's place in the file at byte 8.
  const tables = new Map(
    Array.from({ length: word(4) }, (_, index) => {
      const entry = 12 + index * 16;
      return [file.toString('latin1', entry, entry + 4), file.readUInt32BE(entry + 8)];
    }),
  );
  const table = (tag: string) => tables.get(tag) ?? 0;
  // With 1000 units to the font size, a width of 500 becomes 0.5.
  const unit = 1 / word(table('head') + 18);
  const hasLongPlaces = word(table('head') + 50) === 1;
  const widths = word(table('hhea') + 34);
  // The only character map of these fonts, in format 4.
  const map = table('cmap') + file.readUInt32BE(table('cmap') + 8);
  const mapSize = word(map + 6);

  // The segments are sorted by their last code, so the first one that doesn't end before the code
  // is the only one that can hold it. Glyph 0 stands for a missing character.
  function findGlyph(code: number): number {
    for (let end = map + 14; end < map + 14 + mapSize; end += 2) {
      if (code > word(end)) continue;
      // The lists of ends, starts, shifts and ranges follow each other, each mapSize bytes long,
      // with 2 spare bytes after the ends. With a mapSize of 8, a start lies 10 bytes after its
      // end, the shift 8 bytes further and the range 16.
      const start = end + mapSize + 2;
      const [shift, range] = [start + mapSize, start + 2 * mapSize];
      if (code < word(start)) return 0;
      const isListed = word(range) !== 0;
      // A range other than zero is a distance in bytes from its own place, which is why that place
      // is added to it.
      const glyph = isListed ? word(range + word(range) + 2 * (code - word(start))) : code;
      // The remainder lets an unsigned shift act as a negative one: code 65 with 65507 gives
      // 65572, and so glyph 36.
      return isListed && glyph === 0 ? 0 : (glyph + word(shift)) % 65536;
    }
    return 0;
  }

  const findPlace = (glyph: number) =>
    table('glyf') +
    (hasLongPlaces
      ? file.readUInt32BE(table('loca') + 4 * glyph)
      : 2 * word(table('loca') + 2 * glyph));

  function readGlyph(glyph: number): Shape {
    const place = findPlace(glyph);
    // Two equal places in a row mean a glyph with no outline, such as a space.
    if (place === findPlace(glyph + 1)) return [];
    const outlines = signed(place);
    // A negative count marks a glyph made of parts. The 10 bytes skipped hold the count and the
    // bounds.
    return outlines < 0 ? readParts(place + 10) : readOutlines(place + 10, outlines);
  }

  /** A letter made of others, such as "й". */
  function readParts(place: number): Shape {
    const flags = word(place);
    const hasWords = flags & 1;
    const [x, y] = hasWords
      ? [signed(place + 4), signed(place + 6)]
      : [file.readInt8(place + 4), file.readInt8(place + 5)];
    const part = moveShape(readGlyph(word(place + 2)), (left, up) => [left + x, up + y]);
    const scale = flags & 8 ? 2 : flags & 64 ? 4 : flags & 128 ? 8 : 0;
    const hasMore = flags & 32;
    // The next part follows the flags, the glyph number, the two offsets and any scale.
    return hasMore ? [...part, ...readParts(place + (hasWords ? 8 : 6) + scale)] : part;
  }

  function readOutlines(place: number, count: number): Shape {
    // The file gives the index of each outline's last point; adding 1 makes it an end for slice,
    // so 3 and 7 become 4 and 8.
    const ends = Array.from({ length: count }, (_, index) => word(place + 2 * index) + 1);
    const total = ends.at(-1) ?? 0;
    // Skips the hinting instructions, whose length stands right after the ends.
    let next = place + 2 * count + 2 + word(place + 2 * count);
    const flags: number[] = [];
    while (flags.length < total) {
      const flag = file.readUInt8(next++);
      // A repeat count of 2 means that the flag applies to three points in all.
      const repeats = flag & 8 ? file.readUInt8(next++) : 0;
      for (let index = 0; index <= repeats; index++) flags.push(flag);
    }
    // Coordinates are stored as differences, so the value adds up from point to point. For a
    // one-byte number isSame gives the sign; otherwise it means "unchanged", and no bytes are
    // read.
    function readNumbers(isShort: number, isSame: number) {
      let value = 0;
      return flags.map((flag) => {
        if (flag & isShort) value += file.readUInt8(next++) * (flag & isSame ? 1 : -1);
        else if (!(flag & isSame)) {
          value += signed(next);
          next += 2;
        }
        return value;
      });
    }
    // Must run before the line below: both move the same `next`, and the file holds all x before
    // any y.
    const across = readNumbers(2, 16);
    const up = readNumbers(4, 32);
    const points = flags.map((flag, index) => ({
      x: across[index] ?? 0,
      y: up[index] ?? 0,
      isCorner: (flag & 1) === 1,
    }));
    return ends.map((end, index) => bend(points.slice(ends[index - 1] ?? 0, end)));
  }

  const known = new Map<string, { outline: Shape; width: number }>();
  return (letter: string) => {
    const read = known.get(letter);
    if (read) return read;
    const glyph = findGlyph(letter.codePointAt(0) ?? 0);
    // The y axis is flipped, because fonts count upwards and pictures downwards. Glyphs beyond the
    // last width entry share its width.
    const made = {
      outline: moveShape(readGlyph(glyph), (x, y) => [x * unit, -y * unit]),
      width: word(table('hmtx') + 4 * Math.min(glyph, widths - 1)) * unit,
    };
    known.set(letter, made);
    return made;
  };
}

type Point = { x: number; y: number; isCorner: boolean };

/** Turns curves into short lines. Points that aren't corners pull the line towards them. */
function bend(points: Point[]): [number, number][] {
  const neighbour = (list: Point[], index: number) => list.at(index % list.length) as Point;
  const between = (a: Point, b: Point, share = 0.5): Point => ({
    x: a.x + (b.x - a.x) * share,
    y: a.y + (b.y - a.y) * share,
    isCorner: true,
  });
  // Two pulling points in a row imply a corner halfway, which the font leaves out: (0, 0) and (10,
  // 4) get (5, 2) between them.
  const whole = points.flatMap((point, index) => {
    const next = neighbour(points, index + 1);
    return point.isCorner || next.isCorner ? [point] : [point, between(point, next)];
  });
  // By now each pulling point stands between two corners and shapes a quadratic curve. Three
  // points on the curve replace it, and the corners add themselves.
  return whole.flatMap((point, index) => {
    if (point.isCorner) return [[point.x, point.y]];
    const [before, after] = [neighbour(whole, index - 1), neighbour(whole, index + 1)];
    return [0.25, 0.5, 0.75].map((share): [number, number] => {
      const { x, y } = between(between(before, point, share), between(point, after, share), share);
      return [x, y];
    });
  });
}
