import { fillSourceTemplate, linkSourceLine } from '@/text/buildSourceLine';
import type { ComposerHost } from '../draft/ComposerState';
import type { ComposerDraft } from '../draft/composerDraft';

export type SourceTemplates = Pick<ComposerHost, 'sourceTemplate' | 'vkSourceTemplate'>;

const SOURCE_LINE_MAX = 512;

/** Where the source is above the service's limits. It isn't cut to them: half an address would be a wrong one. */
export function sourceProblem({ sourceUrl, sourceText }: ComposerDraft) {
  if ((sourceUrl ?? '').length > 2048)
    return 'Слишком длинный адрес источника: сократите его или снимите «Источник»';
  return (sourceText ?? '').length > SOURCE_LINE_MAX
    ? 'Слишком длинная строка источника: сократите её'
    : null;
}

/** What the line that names the source is made from. */
export const toSource = (
  { sourceUrl, authorName }: ComposerDraft,
  { sourceTemplate, vkSourceTemplate }: SourceTemplates,
) => ({
  sourceUrl: sourceUrl ?? '',
  sourceGroupName: authorName ?? undefined,
  sourceTemplate,
  vkSourceTemplate,
});

/** The line that the user has reworded. It is typed without the link that the source's name has in the post. */
export function getRewordedLine(draft: ComposerDraft, templates: SourceTemplates): string | null {
  const { sourceText, sourceUrl } = draft;
  if (!sourceText || !sourceUrl) return sourceText;
  const linked = linkSourceLine(sourceText, toSource(draft, templates));
  return linked.length > SOURCE_LINE_MAX ? sourceText : linked;
}

/** The line as VK gets it; empty if the post doesn't name its source. */
export const getSentLine = (draft: ComposerDraft, templates: SourceTemplates): string =>
  draft.includeSource && draft.sourceUrl?.trim()
    ? (getRewordedLine(draft, templates) ?? fillSourceTemplate(toSource(draft, templates)))
    : '';
