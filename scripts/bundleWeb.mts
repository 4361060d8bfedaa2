import { globSync } from 'node:fs';
import { buildWeb } from './buildWeb';

// The app first: it fills the bundler's cache for the stages, which share its modules.
console.log(await buildWeb());
const stages = await Promise.all(globSync('src/**/*.stage.tsx').map((stage) => buildWeb(stage)));
console.log(stages.join('\n'));
