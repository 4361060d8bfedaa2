import { globSync, readFileSync } from 'node:fs';
import { dirname, join, normalize } from 'node:path';

/**
 * The rooms (folders) of the app, from the ground up: each may import only from itself and from the lines above its
 * own. Rooms in the same line can't import from each other.
 */
const floors = [
  ['records'],
  ['platform'],
  ['core'],
  ['navigation'],
  ['ui'],
  ['drafts'],
  ['vk'],
  ['text', 'variables'],
  ['post', 'stats/data'],
  ['chat', 'reach'],
  ['guard/data', 'messages/data', 'support', 'team/data'],
  ['garage/data', 'wall/data'],
  ['parsers/data'],
  ['communities'],
  ['connect'],
  ['team'],
  ['trash'],
  ['editor'],
  ['composer'],
  ['comments'],
  ['guard'],
  ['feed'],
  [
    'ads',
    'birthday',
    'cover',
    'garage/tab',
    'help',
    'home',
    'messages',
    'parsers',
    'signin',
    'stats',
    'wall',
  ],
  ['settings'],
  ['shell'],
];

const rooms = floors.flatMap((floor, height) => floor.map((name) => ({ name, height })));
const findRoom = (path: string) => rooms.find(({ name }) => path.startsWith(`src/${name}/`));

const problems: string[] = [];
// Tests and stages (`*.stage.tsx`) may import from everywhere.
const files = globSync('src/**/*.{ts,tsx}').filter(
  (file) => !/\.(test|stage)\.tsx?$/.test(file) && !file.startsWith('src/testing/'),
);
const modules = new Map<string, string>();
for (const file of files) {
  // On macOS an import of one would find the other.
  const name = file.replace(/(\.web)?\.tsx?$/, '');
  const twin = modules.get(name.toLowerCase()) ?? name;
  if (twin !== name) problems.push(`${file}: differs from ${twin} only in upper and lower case`);
  modules.set(name.toLowerCase(), name);

  const room = findRoom(file);
  if (!room) {
    problems.push(`${file}: in no room of scripts/checkRooms.mts`);
    continue;
  }
  for (const [, path = ''] of readFileSync(file, 'utf8').matchAll(
    /\b(?:from |import |import\()'([@.][^']*)'/g,
  )) {
    const target = path.startsWith('@/')
      ? `src/${path.slice(2)}`
      : normalize(join(dirname(file), path));
    if (!target.startsWith('src/')) continue;
    const other = findRoom(target);
    if (other === room || (other && other.height < room.height)) continue;
    problems.push(`${file}: ${room.name} must not import from ${other?.name ?? target}`);
  }
}
if (problems.length > 0) {
  console.error(problems.join('\n'));
  process.exitCode = 1;
}
