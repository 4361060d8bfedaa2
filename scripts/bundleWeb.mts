import { globSync } from 'node:fs';
import { buildWeb } from './buildWeb';

// The app, and the pages that browser tests open on their own.
console.log(await buildWeb());
for (const stage of globSync('src/**/*.stage.tsx')) console.log(await buildWeb(stage));
