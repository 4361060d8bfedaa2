import { execFileSync } from 'node:child_process';
import { readFileSync, rmSync, writeFileSync } from 'node:fs';

/** Asks an engine for its built-in names: `npm exec tsx scripts/phone/storeHermesNames.mjs PATH_OF_HERMES`. */
const [hermes] = process.argv.slice(2);
if (!hermes) throw new Error('Name the program that runs scripts in Hermes.');

const folder = 'scripts/phone';
const script = `${folder}/print.js`;
const listBuiltIns = readFileSync(`${folder}/listBuiltIns.js`, 'utf8').replace(/;\s*$/, '');
writeFileSync(script, `print(${listBuiltIns}(globalThis).map(({ path }) => path).join('\\n'))`);
try {
  writeFileSync(`${folder}/hermesNames.txt`, execFileSync(hermes, [script]));
} finally {
  rmSync(script);
}
