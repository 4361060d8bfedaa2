import { analyzePost } from '@/reach/model/analyzePost';
import { buildSourceLine } from '@/text/buildSourceLine';
import { normalizeWebUrl } from '@/text/links/normalizeWebUrl';
import { isVkEntityDestination } from '@/text/links/vkRefs';
import { contentTextLength, parseContentText } from '@/text/parseContentText';
import { splitByOccurrences } from '@/text/splitByOccurrences';
import { appendHashtags } from '@/text/tools/appendHashtags';
import { applyReplacements } from '@/text/tools/applyReplacements';
import { applyTypograf } from '@/text/tools/applyTypograf';
import { cleanText } from '@/text/tools/cleanText';
import { hideAiMarkers } from '@/text/tools/hideAiMarkers';
import { makeHook } from '@/text/tools/makeHook';
import { makeParagraphs } from '@/text/tools/makeParagraphs';
import { normalizeListMarkers } from '@/text/tools/normalizeListMarkers';
import { resolveVkMentions } from '@/text/tools/resolveVkMentions';
import { unshout } from '@/text/tools/unshout';
import { cutText } from '@/ui/format/cutText';
import { hardTexts, LONGEST_TEXT, linksOnly, prose } from './textSamples';

// Run it by itself: npm exec -- tsx bench/text.bench.ts [part of a tool's name] [number of the slowest texts to show]

const TOOLS: Record<string, (text: string) => unknown> = {
  parseContentText,
  contentTextLength,
  normalizeWebUrl,
  isVkEntityDestination,
  cutText: (text) => cutText(text, text.length - 1),
  search: (text) => splitByOccurrences(text, 'на'),
  buildSourceLine: (text) =>
    buildSourceLine({ sourceUrl: 'https://vk.com/a', sourceGroupName: text }),
  applyTypograf,
  hideAiMarkers,
  cleanText,
  makeParagraphs,
  makeHook,
  unshout,
  normalizeListMarkers,
  appendHashtags: (text) => appendHashtags(text, '#афиша #дк'),
  applyReplacements: (text) => applyReplacements(text, [{ find: 'а', replace: 'о' }]),
  analyzePost: (text) => analyzePost(text, [], null, '', false),
  resolveVkMentions: (text) => resolveVkMentions(text, async () => null),
};

async function bestTime(run: () => unknown): Promise<number> {
  let best = Number.POSITIVE_INFINITY;
  for (let i = 0; i < 5; i++) {
    const start = performance.now();
    await run();
    best = Math.min(best, performance.now() - start);
    if (best > 100) break;
  }
  return best;
}

const cell = (ms: number) => `${ms.toFixed(2)} ms`.padStart(11);

async function measure(tool: (text: string) => unknown, make: (length: number) => string) {
  const half = await bestTime(() => tool(make(LONGEST_TEXT / 2)));
  const whole = await bestTime(() => tool(make(LONGEST_TEXT)));
  const double = await bestTime(() => tool(make(LONGEST_TEXT * 2)));
  return `${cell(half)}${cell(whole)}${cell(double)}`;
}

async function main() {
  console.log(
    `${''.padEnd(44)}${[LONGEST_TEXT / 2, LONGEST_TEXT, LONGEST_TEXT * 2].map((n) => `${n}`.padStart(11)).join('')}`,
  );
  for (const [name, tool] of Object.entries(TOOLS)) {
    if (!name.includes(process.argv[2] ?? '')) continue;
    tool(prose(1000));
    const times: { index: number; time: number }[] = [];
    for (const [index, { text }] of hardTexts(LONGEST_TEXT).entries()) {
      times.push({ index, time: await bestTime(() => tool(text)) });
    }
    const worst = times.sort((a, b) => b.time - a.time).slice(0, Number(process.argv[3] ?? 3));
    console.log(`${`${name}, prose`.padEnd(44)}${await measure(tool, prose)}`);
    console.log(`${`${name}, links only`.padEnd(44)}${await measure(tool, linksOnly)}`);
    for (const { index } of worst) {
      const label = `${name}, ${JSON.stringify(hardTexts(20)[index]?.name)}`;
      console.log(
        `${label.padEnd(44)}${await measure(tool, (n) => hardTexts(n)[index]?.text ?? '')}`,
      );
    }
  }
}

main();
