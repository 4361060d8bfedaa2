/*
 * Lays out the settings hub and finds the page that a request from elsewhere in the app means.
 * Rows are either pages, which have a route and a screen, or links, which run `open` instead. The
 * lookup searches the same sections that the hub shows, plus one page that has no row. Only pages
 * can be found that way, never links.
 */
import ChartColumn from 'lucide-react-native/icons/chart-column';
import CircleQuestion from 'lucide-react-native/icons/circle-question-mark';
import FileText from 'lucide-react-native/icons/file-text';
import MessageCircle from 'lucide-react-native/icons/message-circle';
import Send from 'lucide-react-native/icons/send';
import type { SettingsTabKey, SettingsTabPayload } from '@/navigation/navigationEvents';
import { openSupport } from '@/navigation/supportStore';
import { accountPage } from './account/accountPage';
import { aiPage } from './ai/aiPage';
import { appearancePage } from './appearance/appearancePage';
import { secretaryBotPage } from './bots/secretaryBotPage';
import { communitiesPage } from './communities/communitiesPage';
import { garagePage } from './garage/garagePage';
import { legalPage } from './legalPage';
import { notificationsPage } from './notificationsPage';
import { ordPage } from './ordPage';
import { publishingPage } from './publishing/publishingPage';
import type { SettingsLink, SettingsPage, SettingsRequest, SettingsRoute } from './SettingsPage';
import { teamPage } from './teamPage';
import { TelegramSettingsScreen } from './telegram/TelegramSettingsScreen';
import { toolsPage } from './tools/toolsPage';
import { vkLoginPage } from './vkLogin/vkLoginPage';

/**
 * `openSupport` is passed as it is, while the other links pick what they need from the argument of
 * `open`.
 */
const supportLink: SettingsLink = {
  title: 'Поддержка',
  icon: MessageCircle,
  summary: 'Вопрос, баг или идея — ответим на почту',
  isIndependent: true,
  open: openSupport,
};

const statsLink: SettingsLink = {
  title: 'Статистика',
  icon: ChartColumn,
  summary: 'Охваты, показы, посетители',
  // Opens an overlay by its key, so there is no route and `findPage` cannot return this row.
  open: ({ openOverlay }) => openOverlay('stats'),
};

const ordReportsLink: SettingsLink = {
  title: 'ОРД-отчёты',
  icon: FileText,
  summary: 'Акты и статистика по рекламе',
  // Counts reports that are ready or failed and ignores other statuses. Two ready and one failed
  // give a count of 3 with `isError` true; without the failed one it is 2 and false.
  badge: ({ ordReports }) => {
    const open = ordReports.filter(({ status }) => status === 'ready' || status === 'error');
    return { count: open.length, isError: open.some(({ status }) => status === 'error') };
  },
  // The same condition as for `ordPage`, so the settings and the reports are offered together.
  isOffered: ({ settings }) => settings?.ord_enabled,
  open: ({ openOverlay }) => openOverlay('ord_reports'),
};

const helpLink: SettingsLink = {
  title: 'Справка',
  icon: CircleQuestion,
  summary: 'Как всё устроено, ответы на частые вопросы',
  isIndependent: true,
  // Opens the help at a given page rather than through a settings route.
  open: ({ openHelp }) => openHelp({ page: 'le' }),
};

/**
 * A section without a label is a group of rows with no heading. Pages and links may be mixed in
 * one section.
 */
type Section = { label?: string; rows: readonly (SettingsPage | SettingsLink)[] };

/** The hub from top to bottom. A new page is a file of its own and a line here. */
export const settingsPages: readonly Section[] = [
  { rows: [supportLink, accountPage] },
  {
    label: 'Работа с сообществами',
    rows: [
      teamPage,
      communitiesPage,
      publishingPage,
      garagePage,
      aiPage,
      ordPage,
      secretaryBotPage,
      toolsPage,
    ],
  },
  { rows: [statsLink, ordReportsLink] },
  {
    label: 'Приложение',
    rows: [notificationsPage, appearancePage, helpLink, vkLoginPage, legalPage],
  },
];

/** Has no row on the hub: it opens when a link needs its keys. */
const telegramPage: SettingsPage = {
  route: 'telegram',
  title: 'Telegram',
  icon: Send,
  summary: 'Пересылка постов, приватные каналы',
  Screen: TelegramSettingsScreen,
};

/**
 * `telegramPage` is added by hand because it is in no section; without it, requests for Telegram
 * would find nothing. The `'route' in row` test comes first, since links have no such property,
 * and it lets the result be typed as a page.
 */
const findPage = (route: SettingsRoute): SettingsPage | undefined =>
  [...settingsPages.flatMap(({ rows }) => rows), telegramPage].find(
    (row): row is SettingsPage => 'route' in row && row.route === route,
  );

/**
 * The payload matters only for the 'settings' tab; the other tabs are decided by their key alone.
 */
type Target = { tab: SettingsTabKey; payload?: SettingsTabPayload };

/** The settings page that another part of the app asks for; undefined if it asks for a tab. */
export function findRequestedPage({
  tab,
  payload,
}: Target): { page: SettingsPage; request: SettingsRequest } | undefined {
  // The request defaults to an empty object, so a page that was found always comes with one.
  const open = (route: SettingsRoute, request: SettingsRequest = {}) => {
    const page = findPage(route);
    return page && { page, request };
  };
  // These two tabs have no page of their own here: shortcuts are a part of the tools page, and
  // Telegram is the page without a row.
  if (tab === 'shortcuts') return open('tools', { part: 'shortcuts' });
  if (tab === 'telegram') return open('telegram');
  // Any other tab is not a matter for the settings. Below this line only the focus decides, and a
  // missing or unknown focus ends in undefined, which means the tab itself.
  if (tab !== 'settings') return undefined;
  if (payload?.focus === 'vk_token') return open('vk_key');
  // Three kinds of focus lead to the same page and differ in the request: none, the comments part,
  // or one community by its id. The id is read only once the focus is known to be
  // 'community_token'.
  if (payload?.focus === 'communities') return open('communities');
  if (payload?.focus === 'comments') return open('communities', { part: 'comments' });
  if (payload?.focus === 'community_token')
    return open('communities', { groupId: payload.group_id });
  return undefined;
}
