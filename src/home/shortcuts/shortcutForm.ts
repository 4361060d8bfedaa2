import { findCommunity } from '@/core/community/communityIds';
import { getChangedFields } from '@/core/getChangedFields';
import type { PersistedForm } from '@/drafts/createPersistedForm';
import { type CreateAttempts, newRecordFormOptions } from '@/drafts/newRecordFormOptions';
import { usePersistedForm } from '@/drafts/usePersistedForm';
import type { Parser } from '@/records/parsers';
import type { Template } from '@/records/posts/templates';
import type { GroupEntry } from '@/records/settings/settings';
import type { Shortcut } from '@/records/shortcuts';
import { cutText } from '@/ui/format/cutText';
import { sanitizeText } from '@/ui/format/sanitizeText';
import { readParam, type ShortcutBody, shortcutCreateConfig } from './shortcuts';
import { findType } from './shortcutTypes';

export const LABEL_MAX = 30;

type ShortcutFields = {
  /** Empty until one is chosen. */
  type: string;
  label: string;
  url: string;
  parserId: string;
  templateId: string;
  groupId: string;
};

/** What can be chosen, as far as it is loaded. */
type Choices = {
  parsers?: readonly Parser[];
  templates?: readonly Template[];
  groups: readonly GroupEntry[];
};

const toFields = (shortcut: Shortcut | undefined): ShortcutFields => {
  const read = (name: string) => (shortcut ? readParam(shortcut, name) : '');
  return {
    type: shortcut?.shortcut_type ?? '',
    label: shortcut?.label ?? '',
    url: read('url'),
    parserId: read('parser_id'),
    templateId: read('template_id'),
    groupId: read('group_id'),
  };
};

/** The type's parameters, with copies of the names and texts that the home screen shows and uses. */
export function toParams(
  { type, url, parserId, templateId, groupId }: ShortcutFields,
  { parsers, templates, groups }: Choices,
  stored?: Shortcut,
): Shortcut['params'] {
  const asksFor = findType(type)?.asksFor;
  if (asksFor === 'url' && url.trim()) return { url: url.trim() };
  if (asksFor === 'parser' && parserId) {
    const parser = parsers?.find(({ id }) => id === parserId);
    return { parser_id: parserId, ...(parser && { parser_name: parser.name }) };
  }
  if (asksFor === 'group' && groupId) {
    const group = findCommunity(groups, groupId);
    return {
      group_id: groupId,
      ...(group && { group_name: group.display_name || group.group_id }),
    };
  }
  if (asksFor === 'template' && templateId) {
    const template = templates?.find(({ id }) => id === templateId);
    return { template_id: templateId, ...(template ? copyTemplate(template) : keepCopy()) };
  }
  return {};

  /** The template is deleted or not loaded, and without its text the shortcut would do nothing any more. */
  function keepCopy() {
    if (!stored || readParam(stored, 'template_id') !== templateId) return {};
    const { template_text, template_attachments } = stored.params;
    return {
      ...(template_text !== undefined && { template_text }),
      ...(template_attachments !== undefined && { template_attachments }),
    };
  }
}

/** The parameters that `toParams` makes, and the picture of a page whose address may have changed. */
const OWN_PARAMS = [
  ...['url', 'avatar_url', 'parser_id', 'parser_name', 'group_id', 'group_name'],
  ...['template_id', 'template_text', 'template_attachments'],
];

/** What a save changes of the `stored` shortcut: only what the user has changed since the form began with `start`. */
export function buildPatch(
  written: ShortcutFields,
  start: ShortcutFields,
  choices: Choices,
  stored: Shortcut,
) {
  const fields = { ...toFields(stored), ...getChangedFields(written, start) };
  const label = fields.label.trim();
  // What a newer version has made opens what that one has chosen.
  if (!findType(fields.type)) return { label };
  const others = Object.entries(stored.params).filter(([name]) => !OWN_PARAMS.includes(name));
  return {
    label,
    params: { ...Object.fromEntries(others), ...toParams(fields, choices, stored) },
  };
}

const copyTemplate = ({ text, attachments }: Template) => ({
  template_text: text,
  ...(attachments.length > 0 && { template_attachments: JSON.stringify(attachments) }),
});

const groupLabel = (group: GroupEntry | undefined) =>
  group ? cutText(sanitizeText(group.display_name || group.group_id), LABEL_MAX) : '';

/** Chooses a community; a shortcut that switches to it is called like it, unless the user has named it. */
export function chooseGroup(
  { type, label, groupId }: ShortcutFields,
  chosen: GroupEntry,
  groups: readonly GroupEntry[],
): Partial<ShortcutFields> {
  const kind = findType(type);
  const before = groupLabel(findCommunity(groups, groupId));
  const isOwnName = label.trim() && label !== kind?.label && label !== before;
  return {
    groupId: chosen.group_id,
    ...(kind?.requiresGroup && !isOwnName && { label: groupLabel(chosen) }),
  };
}

export type ShortcutForm = PersistedForm<ShortcutFields, CreateAttempts<ShortcutBody>>;

/** The request body of stored fields, by which a shortcut is recognised whose reply was lost. */
const options = newRecordFormOptions(
  shortcutCreateConfig,
  (kept: Partial<ShortcutFields>): ShortcutBody => {
    const fields = { ...toFields(undefined), ...kept };
    const params = toParams(fields, { groups: [] });
    return { shortcut_type: fields.type, label: fields.label.trim(), params, sort_order: 0 };
  },
);

/** The form of a shortcut; without one, that of a new one. */
export const useShortcutForm = (shortcut: Shortcut | undefined): ShortcutForm | undefined =>
  usePersistedForm('shortcut', shortcut?.id ?? 'new', () => toFields(shortcut), options);
