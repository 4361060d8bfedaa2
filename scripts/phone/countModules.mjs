import { readFileSync } from 'node:fs';
import { SourceMap } from 'node:module';

/**
 * Wraps each module that the bundle defines in `global`, and returns a list that fills with those that have run. `adapt`
 * gets the exports of each.
 */
export function watchModules(global, adapt) {
  const ran = [];
  let define;
  Object.defineProperty(global, '__d', {
    get: () => define,
    set(original) {
      define = (factory, id, dependencies) =>
        original(
          (...args) => {
            ran.push(factory);
            factory(...args);
            adapt(args[5]);
          },
          id,
          dependencies,
        );
    },
  });
  return ran;
}

/** Tells how many modules ran, and names the largest ones by the bundle's source map. */
export function describeModules(ran, bundle, code) {
  const map = new SourceMap(JSON.parse(readFileSync(`${bundle}.map`, 'utf8')));
  const getPath = (text) => {
    const start = code.slice(0, code.indexOf(text)).split('\n').length;
    // The first lines, which the bundler has added, have no entry of their own.
    const middle = start + Math.floor(text.split('\n').length / 2);
    return map.findEntry(middle, 0).originalSource?.replace(/^.*node_modules\/|^\//, '') ?? '?';
  };
  const largest = ran
    .map(String)
    .sort((one, other) => other.length - one.length)
    .slice(0, 10);
  const total = code.split('\n__d(').length - 1;
  return [
    `${ran.length} of ${total} modules run before the tab strip. The largest:`,
    ...largest.map((text) => `${Math.round(text.length / 1000)} kB ${getPath(text)}`),
  ].join('\n');
}
