import { readFileSync } from 'node:fs';
import { createContext, runInContext } from 'node:vm';

/** A property of a built-in object; `path` is where it is found, such as "Array.prototype.at". */
type BuiltIn = { owner: object; key: string | symbol; path: string };

/** Android brings its own three formatters, which are like Node's. Node needs the limit to tell where an error arose. */
const KEPT = /^Intl\.(Collator|DateTimeFormat|NumberFormat)\.|^Error\.stackTraceLimit$/;

/**
 * An engine with only the built-in objects of Hermes, the phone's JavaScript engine; `missing` are the properties that
 * Node has beyond them.
 */
export function createPhoneEngine() {
  const engine = createContext();
  const global = runInContext('delete globalThis.console; globalThis', engine);
  const names = new Set(readFileSync('scripts/phone/hermesNames.txt', 'utf8').split('\n'));
  const listBuiltIns = runInContext(readFileSync('scripts/phone/listBuiltIns.js', 'utf8'), engine);
  const missing: BuiltIn[] = [];
  for (const builtIn of listBuiltIns(global) as BuiltIn[]) {
    const { path, owner, key } = builtIn;
    const isGone = missing.some((other) => path.startsWith(`${other.path}.`));
    if (names.has(path) || KEPT.test(path) || isGone) continue;
    missing.push(builtIn);
    Reflect.deleteProperty(owner, key);
  }
  return { engine, global, missing };
}
