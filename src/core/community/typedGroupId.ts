import { normalizeGroupId } from './normalizeGroupId';

/** Shown where `typedGroupId` gives null. */
export const NOT_A_GROUP =
  'Это не похоже на сообщество ВКонтакте. Вставьте ссылку на него, его короткое имя или номер';

/** The id of the community that a user typed or pasted; null when nothing could be published there. */
export function typedGroupId(text: string): string | null {
  const id = normalizeGroupId(text).replace(/^-(?=\d)/, '');
  const isNumber = /^[1-9]\d{0,17}$/.test(id);
  const isShortName = /^[a-z][\w.]{1,63}$/i.test(id) && !/^id\d+$/i.test(id);
  return isNumber || isShortName ? id : null;
}
