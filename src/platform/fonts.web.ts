import { Asset } from 'expo-asset';
import { useEffect, useState } from 'react';

const regular = require('../../assets/fonts/PlusJakartaSans-Regular.ttf');
const medium = require('../../assets/fonts/PlusJakartaSans-Medium.ttf');
const semibold = require('../../assets/fonts/PlusJakartaSans-SemiBold.ttf');
const cyrillic = {
  400: require('@fontsource/roboto/files/roboto-cyrillic-400-normal.woff2'),
  500: require('@fontsource/roboto/files/roboto-cyrillic-500-normal.woff2'),
  600: require('@fontsource/roboto/files/roboto-cyrillic-600-normal.woff2'),
  700: require('@fontsource/roboto/files/roboto-cyrillic-700-normal.woff2'),
};
const cyrillicRange = 'U+0301, U+0400-045F, U+0490-0491, U+04B0-04B1, U+2116';

type Face = [family: string, file: number, descriptors?: FontFaceDescriptors];

// Roboto stands in for a phone's system face: as such, and for the Cyrillic that Plus Jakarta Sans lacks.
const faces: Face[] = [
  ['PlusJakartaSans-Regular', regular],
  ['PlusJakartaSans-Medium', medium],
  ['PlusJakartaSans-SemiBold', semibold],
  ['PlusJakartaSans-Regular', cyrillic[400], { unicodeRange: cyrillicRange }],
  ['PlusJakartaSans-Medium', cyrillic[500], { unicodeRange: cyrillicRange }],
  ['PlusJakartaSans-SemiBold', cyrillic[600], { unicodeRange: cyrillicRange }],
  ...Object.entries({
    400: require('@fontsource/roboto/files/roboto-latin-400-normal.woff2'),
    500: require('@fontsource/roboto/files/roboto-latin-500-normal.woff2'),
    600: require('@fontsource/roboto/files/roboto-latin-600-normal.woff2'),
    700: require('@fontsource/roboto/files/roboto-latin-700-normal.woff2'),
  }).map(([weight, file]): Face => ['Roboto', file, { weight }]),
  ...Object.entries(cyrillic).map(
    ([weight, file]): Face => ['Roboto', file, { weight, unicodeRange: cyrillicRange }],
  ),
];

async function loadFaces() {
  await Promise.allSettled(
    faces.map(([family, file, descriptors]) => {
      const source = `url(${JSON.stringify(Asset.fromModule(file).uri)})`;
      const face = new FontFace(family, source, descriptors);
      document.fonts.add(face);
      return face.load();
    }),
  );
}

export function useAppFonts(): boolean {
  const [ready, setReady] = useState(false);
  useEffect(() => {
    loadFaces().then(() => setReady(true));
  }, []);
  return ready;
}
