import { globSync } from 'node:fs';
import { buildWeb } from './buildWeb';

// The app first: the pages that browser tests open on their own share its modules.
console.log(await buildWeb());
const stages = await Promise.all(globSync('src/**/*.stage.tsx').map((stage) => buildWeb(stage)));
console.log(stages.join('\n'));
