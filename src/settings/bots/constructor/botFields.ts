import type { BotConfigV2 } from '@/records/bot/bot';
import { isObject } from '@/records/recordReader';

/**
 * The `maxLength` of a field in which `left` more code points fit, so that a full one takes no more letters. It counts
 * UTF-16 units, of which an emoji needs two.
 */
export const maxUnits = (text: string, left: number) =>
  Number.isFinite(left) ? text.length + 2 * Math.max(0, left) : undefined;

type Limit = [path: RegExp, limit: number, isNullable?: boolean];

const limits: Limit[] = [
  [/^greeting$/, 2048, true],
  [/^scenarios\.[^.]+\.steps\.[^.]+\.options\.[^.]+\.then\.reply$/, 2000],
  [/^scenarios\.[^.]+\.steps\.[^.]+\.options\.[^.]+\.label$/, 36],
  [/^scenarios\.[^.]+\.steps\.[^.]+\.prompt$/, 1000],
  [/^scenarios\.[^.]+\.label$/, 24],
  [/^scenarios\.[^.]+\.emoji$/, 4, true],
  [/^scenarios\.[^.]+\.intro$/, 3500, true],
  [/^scenarios\.[^.]+\.price$/, 255, true],
  [/^scenarios\.[^.]+\.(final_text|privacy_notice)$/, 1000, true],
  [/^scenarios\.[^.]+\.outcome\.link$/, 512, true],
];

const findLimit = (path: string) => limits.find(([pattern]) => pattern.test(path));

/** The longest text in code points that a field takes. */
export const botFieldLimit = (path: string) => findLimit(path)?.[1];

/** Whether the bot has a text of its own for this field when it is null. */
export const botFieldNullable = (path: string) => findLimit(path)?.[2] ?? false;

/** The text at a path such as "scenarios.menu_2.label", in which ids stand for positions. */
export function readBotField(config: BotConfigV2, path: string): string | null {
  let node: unknown = config;
  for (const name of path.split('.')) {
    if (Array.isArray(node)) node = node.find(({ id }) => id === name);
    else node = isObject(node) && Object.hasOwn(node, name) ? node[name] : undefined;
  }
  return typeof node === 'string' ? node : null;
}

/** Replaces the text at a path; a path that leads nowhere changes nothing. */
export function patchBotField(
  config: BotConfigV2,
  path: string,
  value: string | null,
): BotConfigV2 {
  const patch = (node: unknown, [name = '', ...rest]: string[]): unknown => {
    if (Array.isArray(node)) {
      return node.map((entry) =>
        entry.id === name && rest.length > 0 ? patch(entry, rest) : entry,
      );
    }
    if (!isObject(node) || !Object.hasOwn(node, name)) return node;
    return { ...node, [name]: rest.length > 0 ? patch(node[name], rest) : value };
  };
  return patch(config, path.split('.')) as BotConfigV2;
}
