import { buildWeb } from './buildWeb';

console.log(await buildWeb());
