import { execFileSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { buildSync } from 'esbuild';

// The plain benchmarks in Hermes, the phone's JavaScript engine: it takes twice as long as Node for some code and twenty
// times for other, such as regular expressions and loops over characters. A phone is about three times slower still.

/** Hermes for this machine, which isn't part of the project. */
const HERMES = '../shared/hermes/hermes';
const BUNDLE = '.cache/phoneBench.js';

const script = `
  import { plainBenches } from './benches';
  import './bots.bench';
  import './garage.bench';

  for (const { name, run } of plainBenches) {
    const start = Date.now();
    let runs = 0;
    for (; runs < 5 || Date.now() < start + 300; runs++) run();
    print(name.padEnd(50) + ' ' + ((Date.now() - start) / runs).toFixed(3).padStart(9) + ' ms');
  }
`;

if (existsSync(HERMES)) {
  const stdin = { contents: script, resolveDir: 'bench' };
  buildSync({ stdin, bundle: true, outfile: BUNDLE, platform: 'neutral', logLevel: 'error' });
  console.log("In the phone's JavaScript engine:");
  console.log(execFileSync(HERMES, ['-O', '-Xes6-block-scoping', BUNDLE], { encoding: 'utf8' }));
} else {
  console.log(`Not measured here: the phone's JavaScript engine, for there is no ${HERMES}.`);
}
