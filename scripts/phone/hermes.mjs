import { readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { createContext, runInContext } from 'node:vm';

const read = (name) => readFileSync(fileURLToPath(new URL(name, import.meta.url)), 'utf8');

/** Android brings its own three formatters, which are like Node's. Node needs the limit to tell where an error arose. */
const KEPT = /^Intl\.(Collator|DateTimeFormat|NumberFormat)\.|^Error\.stackTraceLimit$/;

/**
 * An engine with only the built-in objects of Hermes, the phone's JavaScript engine; `missing` are the properties that
 * Node has beyond them.
 */
export function createPhoneEngine() {
  const engine = createContext();
  const global = runInContext('delete globalThis.console; globalThis', engine);
  const names = new Set(read('./hermesNames.txt').split('\n'));
  const missing = [];
  for (const property of runInContext(read('./listBuiltIns.js'), engine)(global)) {
    const { path, owner, key } = property;
    const isGone = missing.some((other) => path.startsWith(`${other.path}.`));
    if (names.has(path) || KEPT.test(path) || isGone) continue;
    missing.push(property);
    Reflect.deleteProperty(owner, key);
  }
  return { engine, global, missing };
}
