import { Asset } from 'expo-asset';
import { FontFamily } from '@/ui/tokens';

const cyrillic = 'U+0301, U+0400-045F, U+0490-0491, U+04B0-04B1, U+2116';

const regular = require('@fontsource/roboto/files/roboto-cyrillic-400-normal.woff2');
const medium = require('@fontsource/roboto/files/roboto-cyrillic-500-normal.woff2');
const semibold = require('@fontsource/roboto/files/roboto-cyrillic-600-normal.woff2');

/** Our face has no Cyrillic letters, and a browser would draw them with serifs. */
export async function loadCyrillicFaces() {
  await Promise.all([
    load(FontFamily.regular, regular),
    load(FontFamily.medium, medium),
    load(FontFamily.semibold, semibold),
    // Text without a family of its own is drawn in the phone's face.
    load('Roboto', regular, '400'),
    load('Roboto', medium, '500'),
    load('Roboto', semibold, '600'),
  ]);
}

async function load(family: string, file: number, weight = 'normal') {
  const source = `url(${Asset.fromModule(file).uri})`;
  const face = new FontFace(family, source, { weight, unicodeRange: cyrillic });
  document.fonts.add(await face.load());
}
