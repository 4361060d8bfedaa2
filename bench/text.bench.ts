// Run by hand: npm exec -- tsx bench/text.bench.ts [part of a tool's name]
import { contentTextLength } from '@/text/contentTextLength';
import { parseContentText } from '@/text/parseContentText';
import { hardTexts, LONGEST_TEXT, linksOnly, prose } from './textSamples';

const TOOLS: Record<string, (text: string) => unknown> = {
  parseContentText,
  contentTextLength,
};

function bestTime(run: () => unknown): number {
  let best = Number.POSITIVE_INFINITY;
  for (let i = 0; i < 5; i++) {
    const start = performance.now();
    run();
    best = Math.min(best, performance.now() - start);
    if (best > 100) break;
  }
  return best;
}

const cell = (ms: number) => `${ms.toFixed(2)} ms`.padStart(11);

function measure(tool: (text: string) => unknown, make: (length: number) => string): string {
  const half = bestTime(() => tool(make(LONGEST_TEXT / 2)));
  const whole = bestTime(() => tool(make(LONGEST_TEXT)));
  const double = bestTime(() => tool(make(LONGEST_TEXT * 2)));
  return `${cell(half)}${cell(whole)}${cell(double)}`;
}

console.log(
  `${''.padEnd(44)}${[LONGEST_TEXT / 2, LONGEST_TEXT, LONGEST_TEXT * 2].map((n) => `${n}`.padStart(11)).join('')}`,
);
for (const [name, tool] of Object.entries(TOOLS)) {
  if (!name.includes(process.argv[2] ?? '')) continue;
  tool(prose(1000));
  const worst = hardTexts(LONGEST_TEXT)
    .map(({ text }, index) => ({ index, time: bestTime(() => tool(text)) }))
    .sort((a, b) => b.time - a.time)
    .slice(0, 3);
  console.log(`${`${name}, prose`.padEnd(44)}${measure(tool, prose)}`);
  console.log(`${`${name}, links only`.padEnd(44)}${measure(tool, linksOnly)}`);
  for (const { index } of worst) {
    const label = `${name}, ${JSON.stringify(hardTexts(20)[index]?.name)}`;
    console.log(`${label.padEnd(44)}${measure(tool, (n) => hardTexts(n)[index]?.text ?? '')}`);
  }
}
