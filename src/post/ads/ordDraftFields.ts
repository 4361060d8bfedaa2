import { ORD_TEXT_MAX, ordFields } from '@/records/posts/postFields';
import type { PostCreate } from '@/records/posts/posts';
import { finishTargetUrls } from './targetUrls';

type OrdKey = keyof ReturnType<typeof ordFields>;

/** The fields for the registry of ads that the user has filled in so far. */
export type OrdDraftFields = Partial<Pick<PostCreate, OrdKey>>;

export const ORD_EDITABLE_KEYS = Object.keys(ordFields()) as OrdKey[];

export const ORD_DISABLED_HINT =
  'ОРД выключен, и реклама не выйдет. Её можно сохранить в Гараж; включить ОРД поможет поддержка';
export const TEAM_ORD_DISABLED_HINT =
  'ОРД выключен, и реклама не выйдет. Её можно сохранить в Гараж; об ОРД спросите владельца команды';

/** Only the filled-in fields; null counts as filled in. */
export function pickOrdDraftFields(fields: Readonly<Record<string, unknown>>): OrdDraftFields {
  const entered = ORD_EDITABLE_KEYS.filter((key) => fields[key] !== undefined);
  return Object.fromEntries(entered.map((key) => [key, fields[key]]));
}

/** The fields that are typed as a text. */
export type OrdTextKey = keyof typeof ORD_TEXT_MAX;
export const ORD_TEXT_KEYS = Object.keys(ORD_TEXT_MAX) as OrdTextKey[];
export const isOrdTextKey = (name: string): name is OrdTextKey => name in ORD_TEXT_MAX;

export const ordTextLabels: Record<OrdTextKey, string> = {
  ord_kktu_code: 'Код ККТУ',
  ord_advertiser_name: 'Рекламодатель',
  ord_advertiser_inn: 'ИНН рекламодателя',
  ord_contract_number: '№ договора',
  ord_contract_amount: 'Сумма договора',
};

/** Self-promotion hides the advertiser's fields, so what is wrong with them can't be corrected. */
export const isOrdTextHidden = (
  key: OrdTextKey,
  { ord_self_promotion }: Pick<OrdDraftFields, 'ord_self_promotion'>,
) => ord_self_promotion === true && key !== 'ord_kktu_code';

/** The fields as the record holds them: finished, without blanks around texts, or hidden ones that are too long. */
export function trimOrdTexts(fields: OrdDraftFields): OrdDraftFields {
  const entries = Object.entries(fields).flatMap(([key, value]) => {
    if (key === 'ord_target_urls') return [[key, finishTargetUrls(fields.ord_target_urls)]];
    if (!isOrdTextKey(key) || typeof value !== 'string') return [[key, value]];
    const isLeftOut = isOrdTextHidden(key, fields) && isTooLong(key, value);
    return isLeftOut ? [] : [[key, value.trim() || null]];
  });
  return Object.fromEntries(entries);
}

/** The code of what is advertised has three groups of digits. An empty one is still to be filled in. */
const isKktuCode = (code: string) => code === '' || /^\d{1,3}\.\d{1,3}\.\d{1,3}$/.test(code.trim());

const isTooLong = (key: OrdTextKey, text: string) => text.trim().length > ORD_TEXT_MAX[key];

/** What is wrong with a typed field, to be shown below it. */
export function ordTextProblem(key: OrdTextKey, text: string | null | undefined): string | null {
  if (!text) return null;
  if (key === 'ord_kktu_code' && !isKktuCode(text)) return 'Формат: цифры через точку, напр. 1.5.2';
  return isTooLong(key, text) ? `Не длиннее ${ORD_TEXT_MAX[key]} знаков` : null;
}

/** The service would refuse the whole post for one field that is too long. */
export function findTooLongOrdText(fields: OrdDraftFields): string | null {
  const key = ORD_TEXT_KEYS.find(
    (each) => !isOrdTextHidden(each, fields) && isTooLong(each, fields[each] ?? ''),
  );
  return key ? `${ordTextLabels[key]}: не длиннее ${ORD_TEXT_MAX[key]} знаков` : null;
}

/** Why the typed fields of a stored ad can't be saved. */
export const findOrdTextProblem = (fields: OrdDraftFields): string | null =>
  isKktuCode(fields.ord_kktu_code ?? '')
    ? findTooLongOrdText(fields)
    : 'Проверьте код ККТУ (формат X.X.X)';
