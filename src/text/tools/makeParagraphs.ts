/*
 * Breaks up solid blocks of five or more sentences, while blocks that already contain a line break
 * pass through as they are.
 */
import { splitSentences } from './sentenceBreaks';

const LONG_BLOCK = 5;
const PARAGRAPH = 3;

/** Splits long paragraphs into paragraphs of three sentences. */
export function makeParagraphs(text: string): string {
  if (!text.trim()) return text;
  return text
    .split(/\n{2,}/)
    .map((block) => (block.includes('\n') ? block : cutBlock(block)))
    .join('\n\n');
}

function cutBlock(block: string): string {
  const sentences = splitSentences(block);
  if (sentences.length < LONG_BLOCK) return block;
  const paragraphs: string[][] = [];
  for (let at = 0; at < sentences.length; at += PARAGRAPH) {
    paragraphs.push(sentences.slice(at, at + PARAGRAPH));
  }
  // A last paragraph of one sentence joins the one before: seven sentences become 3 + 4, not 3 + 3
  // + 1.
  if (paragraphs.at(-1)?.length === 1) {
    const lonely = paragraphs.pop() ?? [];
    paragraphs.at(-1)?.push(...lonely);
  }
  return paragraphs.map((sentencesOfOne) => sentencesOfOne.join(' ')).join('\n\n');
}
