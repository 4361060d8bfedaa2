import { readFileSync } from 'node:fs';
import { headingText, isAnchorHeading } from '@/help/markdown/headings';
import { type MarkdownNode, parseMarkdown } from '@/help/markdown/parseMarkdown';
import { HELP_BEACONS } from './helpBeacons';
import { HELP_TABS } from './helpTabs';

const readPage = (key: string) => parseMarkdown(readFileSync(`service/help/${key}.md`, 'utf8'));

test('every page of help is there, and every beacon finds its heading', () => {
  const pages = new Map<string, MarkdownNode[]>(HELP_TABS.map(({ key }) => [key, readPage(key)]));
  const lost = Object.values(HELP_BEACONS).filter(
    ({ page, anchor }) =>
      anchor &&
      !pages
        .get(page)
        ?.some((node) => /^h[23]$/.test(node.tag) && isAnchorHeading(headingText(node), anchor)),
  );
  expect(lost).toEqual([]);
});
