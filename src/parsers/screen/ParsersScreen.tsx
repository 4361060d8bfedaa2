/*
 * Shows the list of parsers and, over it, one opened page: the form for a new parser, a parser's
 * settings or its feed. The page is chosen by the opened state, which rows, header and empty list
 * set and the page's back press clears. Row presses are gathered in one object, where running is
 * the longest path: it checks the targets, asks the user, and repeats both against fresh data
 * before the run goes ahead. The list stays mounted underneath while a page covers it.
 */
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import Plus from 'lucide-react-native/icons/plus';
import ShoppingBag from 'lucide-react-native/icons/shopping-bag';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useRefetchOnReturn } from '@/core/cache/listFreshness';
import { useActiveGroup } from '@/core/community/activeGroup';
import { refreshSettings } from '@/core/settings/settings';
import { useStableCallbacks } from '@/core/useStableCallbacks';
import { loadIdsOf, useDeletedEdits } from '@/drafts/useDeletedEdits';
import { ParserFeedScreen } from '@/feed/posts/ParserFeedScreen';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { useDeleteParser, useParsersList, useUpdateParser } from '@/parsers/data/parsers';
import type { Parser } from '@/records/parsers';
import { HelpBeacon } from '@/ui/help/HelpBeacon';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { useIsInFront } from '@/ui/layout/BackHandlerScope';
import { OpenedPage } from '@/ui/layout/OpenedPage';
import { UnderLayer } from '@/ui/layout/UnderLayer';
import { QueryList } from '@/ui/list/QueryList';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { useConfirm } from '@/ui/useConfirm';
import { parsersKey } from '../data/parserRecords';
import { hasLostTargets } from '../data/parserTargets';
import { useRunningParsers, useRunParser } from '../data/useRunParser';
import { ParserCreateScreen } from '../form/ParserCreateScreen';
import { ParserDetail } from '../form/ParserDetail';
import { confirmRun, describeRun, offerOtherTarget } from './confirmRun';
import { type ParserPresses, ParserRow } from './ParserRow';

/**
 * Just the variants for an existing parser carry an id, so the type forces a check for 'new'
 * before the id is read.
 */
type Opened = { what: 'new' } | { what: 'detail' | 'feed'; id: string };

/** The list of parsers, which collect posts for the user. Each opens its settings or its feed. */
export function ParsersScreen() {
  const { colors } = useAppTheme();
  const list = useParsersList();
  useRefetchOnReturn(parsersKey, useIsInFront());
  useDeletedEdits({
    kind: 'parser',
    loadIds: () => loadIdsOf('/parsers'),
    // Edits with a keyword come back as a VK search. Others bring just the name, since the edits
    // of a parser hold no address to fill in.
    toNew: ({ name, keyword }) => (keyword ? { name, keyword, kind: 'vk_search' } : { name }),
    notice: () => 'Парсер удалили. Ваши правки ждут под «+»',
  });
  // Empty until the data arrives. The counter in the header therefore looks at list.data, or it
  // would claim zero parsers during loading.
  const parsers = list.data ?? [];
  const { groups, activeGroupId } = useActiveGroup();
  const update = useUpdateParser();
  const { mutate: remove } = useDeleteParser();
  const { mutate: run } = useRunParser();
  // Goes into the list's extraData with savingId and the group ids: rows depend on all three, yet
  // they can change while items stays the same.
  const running = useRunningParsers();
  const askFirst = useConfirm();
  // Holds the id, not the record, so an open page gets the parser's newest version whenever the
  // list is refreshed.
  const [opened, setOpened] = useState<Opened>();
  const close = () => setOpened(undefined);
  // Is the parser itself only when a settings or feed page is open and its id is still in the
  // list; otherwise false or undefined.
  const shown = opened && opened.what !== 'new' && parsers.find(({ id }) => id === opened.id);
  // If the open parser was deleted on another device, the list is shown.
  const isCovered = opened?.what === 'new' || Boolean(shown);

  const presses = useStableCallbacks<ParserPresses>({
    // Uses mutateAsync because the row needs a promise that rejects when the save fails.
    onToggle: ({ id }, is_active) => update.mutateAsync({ id, patch: { is_active } }),
    // Lost targets are dealt with first, since there is no point in asking about a run that has
    // nowhere to publish. Then comes the question, and only after a yes the run, which calls
    // mayRun with the newest record.
    async onRun(parser) {
      const { id } = parser;
      // True means that the run must stop, whether the user took the offer or not; taking it opens
      // the parser's settings. Parser and groups are arguments because the second call, in mayRun,
      // has newer ones than the screen.
      const isTargetLost = async (newest: Parser, connected: typeof groups) => {
        if (!hasLostTargets(newest, connected)) return false;
        if (await offerOtherTarget()) setOpened({ what: 'detail', id });
        return true;
      };
      if (await isTargetLost(parser, groups)) return;
      // The wording the user agrees to is kept, so that mayRun can tell whether anything that
      // matters has changed since.
      let agreed = describeRun(parser, { groups, active_group_id: activeGroupId });
      if (!(await confirmRun(agreed))) return;
      run({
        id,
        // Another device may have changed the parser's communities or the active one since the question.
        mayRun: async (newest, active_group_id) => {
          // Shadows the screen's groups on purpose: from here on both checks must use the
          // refreshed ones, not those of the last render.
          const { groups } = await refreshSettings();
          if (await isTargetLost(newest, groups)) return false;
          const now = describeRun(newest, { groups, active_group_id });
          // The same description means that the earlier yes still holds, so no second question is
          // asked.
          if (now === agreed) return true;
          // Stored before asking, so a later call compares with the latest wording. After a yes to
          // A, a change to B asks again; one more call that still finds B returns true without a
          // third question.
          agreed = now;
          // Gives false on a refusal and 'asked' on a yes, which the caller can tell from the
          // plain true of an unchanged run.
          return (await confirmRun(now)) && 'asked';
        },
      });
    },
    // The parser is removed only from the callback given to askFirst, along with the texts of the
    // question.
    onDelete: ({ id }) =>
      askFirst(
        {
          title: 'Удалить парсер?',
          message: 'Он будет перемещён в корзину.',
          yes: 'В корзину',
          isDestructive: true,
        },
        () => remove(id),
      ),
    onOpen: ({ id }) => setOpened({ what: 'detail', id }),
    onOpenFeed: ({ id }) => setOpened({ what: 'feed', id }),
  });
  // The id is read only while an update is pending, so a finished or failed one no longer disables
  // the run button of its row.
  const savingId = update.isPending ? update.variables.id : undefined;

  return (
    <View style={[styles.fill, { backgroundColor: colors.bg }]}>
      <UnderLayer isCovered={isCovered} style={styles.fill}>
        <View style={styles.header}>
          <View style={styles.texts}>
            <View style={styles.title}>
              <AppText variant="title" accessibilityRole="header">
                Парсеры
              </AppText>
              <HelpBeacon topic="parsers" />
            </View>
            <AppText variant="note" tone="sub">
              {/* The blank keeps the line's height while they are loading. */}
              {list.data ? `Парсеров: ${parsers.length}` : ' '}
            </AppText>
          </View>
          <IconButton
            icon={Plus}
            label="Добавить парсер"
            tone="accent"
            onPress={() => setOpened({ what: 'new' })}
          />
        </View>
        <QueryList
          query={list}
          items={parsers}
          keyExtractor={({ id }) => id}
          extraData={`${running} ${savingId} ${groups.map(({ group_id }) => group_id)}`}
          renderItem={({ item }) => (
            <ParserRow
              parser={item}
              isRunning={running.includes(item.id)}
              isSaving={item.id === savingId}
              isTargetLost={hasLostTargets(item, groups)}
              presses={presses}
            />
          )}
          header={<StoreBanner />}
          empty={{
            title: 'Нет парсеров',
            subtitle: 'Нажмите "+" чтобы добавить парсер',
            action: { title: 'Добавить первый', onPress: () => setOpened({ what: 'new' }) },
          }}
        />
      </UnderLayer>
      {isCovered && (
        <OpenedPage>
          <SubScreen opened={opened} parser={shown || undefined} onBack={close} />
        </OpenedPage>
      )}
    </View>
  );
}

/** Leads from the list of parsers to the store. */
function StoreBanner() {
  // The store opens as an overlay through navigation, not through opened, so it doesn't affect
  // which page this screen shows.
  const { openOverlay } = useNavigationActions();
  const { fills } = useAppTheme();
  return (
    <AppPress
      accessibilityLabel="Магазин парсеров, парсер для внешнего сайта на заказ"
      onPress={() => openOverlay('parser_store')}
      style={[styles.banner, { backgroundColor: fills.accent }]}
    >
      <AppIcon icon={ShoppingBag} tone="onAccent" />
      <View style={styles.bannerTexts}>
        <AppText variant="action" tone="onAccent">
          Магазин парсеров
        </AppText>
        <AppText variant="note" tone="onAccent">
          Парсер для внешнего сайта на заказ
        </AppText>
      </View>
      <AppIcon icon={ChevronRight} tone="onAccent" />
    </AppPress>
  );
}

/**
 * The parser is undefined for a new one, as there is no record yet.
 */
type SubScreenProps = {
  opened: Opened | undefined;
  parser: Parser | undefined;
  onBack: () => void;
};

function SubScreen({ opened, parser, onBack }: SubScreenProps) {
  // Comes before the parser check, which would otherwise leave the form for a new parser blank.
  if (opened?.what === 'new') return <ParserCreateScreen onBack={onBack} />;
  if (!parser) return null;
  // Both screens take the same props, so one element serves for either. The key remounts it for
  // another parser, so that nothing typed or loaded for one carries over to the next.
  const Screen = opened?.what === 'feed' ? ParserFeedScreen : ParserDetail;
  return <Screen key={parser.id} parser={parser} onBack={onBack} />;
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: Spacing.lg,
    paddingVertical: Spacing.md,
  },
  texts: { flex: 1 },
  title: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  banner: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.md,
    marginHorizontal: Spacing.lg,
    marginBottom: Spacing.sm,
    padding: Spacing.lg,
    borderRadius: Radius.card,
  },
  bannerTexts: { flex: 1, gap: 2 },
});
