/*
 * Describes the publishing page: defaults for new posts, the source line, link handling and the
 * photo layout. Each group is an array of rows that `SettingsTable` draws from the shared form.
 * Hints and visibility are functions of that form, so they follow what is being edited. The same
 * form gives the hub its summary.
 */
import Send from 'lucide-react-native/icons/send';
import { StyleSheet } from 'react-native';
import type { SettingsForm } from '@/core/settings/settingsForm';
import { VK_DOMAIN } from '@/core/vkHosts';
import { buildSourceLine } from '@/text/buildSourceLine';
import { twoDigits } from '@/ui/format/formatNumber';
import { AppText } from '@/ui/kit/AppText';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { Spacing } from '@/ui/tokens';
import type { SettingsPage, SettingsPageProps } from '../SettingsPage';
import { SettingsSubScreen } from '../SettingsSubScreen';
import { type SettingsRow, SettingsTable } from '../SettingsTable';
import { DelayFields } from './DelayFields';

/**
 * `DelayFields` is drawn inside the table of these rows and depends on the second switch.
 */
const defaults: readonly SettingsRow[] = [
  { kind: 'switch', field: 'defaultIncludeSource', title: 'Добавлять подпись источника' },
  { kind: 'switch', field: 'defaultPostImmediately', title: 'Публиковать сразу' },
];

/** A hint that shows the source line as it would appear under a post from `sourceUrl`. */
function previewSourceLine(sourceUrl: string, sourceGroupName?: string) {
  // Returns a function instead of a text because the templates are known only when the form is
  // passed in. The address and the group name are fixed samples.
  return ({ sourceTemplate, vkSourceTemplate }: SettingsForm) => {
    const line = buildSourceLine({ sourceUrl, sourceGroupName, sourceTemplate, vkSourceTemplate });
    // A blank line gives no hint at all, rather than a lone "Получится:". Trimming serves only
    // this test; the line is shown as it was built.
    return line.trim() ? `Получится: ${line}` : undefined;
  };
}

/**
 * Two templates, since a link to a community can also carry the community's name. The samples
 * differ accordingly: one is an outside site, the other a wall post on VK with a group name.
 */
const source: readonly SettingsRow[] = [
  {
    kind: 'text',
    field: 'sourceTemplate',
    label: 'Для внешних сайтов',
    placeholder: 'Источник: {url}',
    hint: previewSourceLine('https://example.com/news'),
    max: 512,
  },
  {
    kind: 'text',
    field: 'vkSourceTemplate',
    label: 'Для сообществ ВКонтакте',
    placeholder: 'Источник: [{url}|{group}]',
    hint: previewSourceLine(`https://${VK_DOMAIN}/wall-1_1`, 'Новости города'),
    max: 512,
  },
];

/**
 * Shared by the three utm rows below, so they appear and disappear together with the switch.
 */
const isUtmEnabled = ({ utmEnabled }: SettingsForm) => utmEnabled;

/**
 * The switch comes first because it governs the rows after it. Shortening the links does not
 * depend on it and stays visible.
 */
const links: readonly SettingsRow[] = [
  {
    kind: 'switch',
    field: 'utmEnabled',
    title: 'UTM-метки',
    subtitle: 'Автоматически добавлять UTM к внешним ссылкам',
  },
  {
    kind: 'text',
    field: 'utmSource',
    label: 'utm_source',
    placeholder: 'vk',
    max: 100,
    isShown: isUtmEnabled,
  },
  {
    kind: 'text',
    field: 'utmMedium',
    label: 'utm_medium',
    placeholder: 'social',
    max: 100,
    isShown: isUtmEnabled,
  },
  {
    kind: 'text',
    field: 'utmCampaign',
    label: 'utm_campaign',
    placeholder: '(пусто — не добавлять)',
    max: 255,
    isShown: isUtmEnabled,
  },
  {
    kind: 'switch',
    field: 'shortenLinks',
    title: 'Сокращать ссылки',
    subtitle: 'Внешние ссылки → vk.cc (через VK API)',
  },
];

/**
 * These values are compared by name in the page's summary, so a new layout needs a label there
 * too.
 */
const photos: readonly SettingsRow[] = [
  {
    kind: 'choice',
    field: 'vkPhotoLayout',
    title: 'Несколько фото в посте',
    options: [
      { label: 'Сетка', value: 'grid' },
      { label: 'Карусель', value: 'carousel' },
    ],
  },
];

export const publishingPage: SettingsPage = {
  route: 'publishing',
  title: 'Публикация',
  icon: Send,
  // Gives, for example, "Подпись источника вкл · задержка 2 ч 15 м · фото сетка". Publishing at
  // once replaces the delay with "сразу", and any layout other than 'carousel' reads as the grid.
  summary: ({ form }) => {
    const minutes = twoDigits(form.defaultDelayMinutes);
    return [
      `Подпись источника ${form.defaultIncludeSource ? 'вкл' : 'выкл'}`,
      form.defaultPostImmediately ? 'сразу' : `задержка ${form.defaultDelayHours} ч ${minutes} м`,
      `фото ${form.vkPhotoLayout === 'carousel' ? 'карусель' : 'сетка'}`,
    ].join(' · ');
  },
  Screen: PublishingScreen,
};

/**
 * `DelayFields` goes in as a child of the first table, so that it sits under the switch that turns
 * it into a note. The legend explains the placeholders for both templates, so it follows their
 * table.
 */
function PublishingScreen({ title, onBack }: SettingsPageProps) {
  return (
    <SettingsSubScreen title={title} onBack={onBack} keyboard>
      <SectionLabel>На главной по умолчанию</SectionLabel>
      <SettingsTable rows={defaults}>
        <DelayFields />
      </SettingsTable>
      <SectionLabel>Текст подписи источника</SectionLabel>
      <SettingsTable rows={source} />
      <AppText variant="note" tone="sub" style={styles.legend}>
        {'{url} — ссылка, {group} — название сообщества. Пусто — подписи не будет'}
      </AppText>
      <SectionLabel>Ссылки</SectionLabel>
      <SettingsTable rows={links} />
      <SectionLabel>Фото во ВКонтакте</SectionLabel>
      <SettingsTable rows={photos} />
    </SettingsSubScreen>
  );
}

const styles = StyleSheet.create({ legend: { marginHorizontal: Spacing.lg } });
