/*
 * Draws one parser of the list as a card with badges, source, notes, a switch and buttons. The
 * record is first boiled down to plain values, and one list of notes feeds both the visible lines
 * and the spoken label, so the two can't drift apart. Presses leave through ParserPresses with the
 * parser itself; running and saving come back as props. The switch alone goes through a value of
 * its own, from useWantedValue.
 */
import Search from 'lucide-react-native/icons/search';
import Trash from 'lucide-react-native/icons/trash-2';
import { StyleSheet, View } from 'react-native';
import { quoteName } from '@/core/community/communityNames';
import { isKnownParser, isVkParser, type Parser } from '@/records/parsers';
import { CardActionGroup, CardActions, CardButton } from '@/ui/card/CardButton';
import { CardFrame } from '@/ui/card/CardFrame';
import { NETWORK_COLORS, tintLabel } from '@/ui/colors/networkColors';
import { useWantedValue } from '@/ui/form/useWantedValue';
import { formatDate } from '@/ui/format/formatDate';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { ToggleSwitch } from '@/ui/kit/ToggleSwitch';
import { useTitleLines } from '@/ui/kit/useTitleLines';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { useToday } from '@/ui/useNow';
import { cronDescribe } from '../cron/cronDescribe';
import { parsersKey } from '../data/parserRecords';
import { LOST_TARGETS_TEXT } from '../data/parserTargets';
import { parserStatusLabel } from '../data/parserTexts';

/**
 * Without a color the badge is drawn in the theme's neutral tones.
 */
type Badge = { label: string; color?: string };

/**
 * A type that isn't listed, such as 'site', gives undefined, and the card then has no badge for
 * its kind.
 */
const KINDS: Record<string, Badge | undefined> = {
  vk_search: { label: 'VK Поиск' },
  telegram_channel: { label: 'TG Канал', color: NETWORK_COLORS.telegram },
  vk_wall: { label: 'VK Стена', color: NETWORK_COLORS.vk },
};

export type ParserPresses = {
  /** Throws when the switch isn't saved. */
  onToggle: (parser: Parser, isActive: boolean) => Promise<unknown>;
  /**
   * Returns nothing to wait for: the row learns that a run is under way from isRunning.
   */
  onRun: (parser: Parser) => void;
  onDelete: (parser: Parser) => void;
  onOpen: (parser: Parser) => void;
  onOpenFeed: (parser: Parser) => void;
};

type Props = {
  parser: Parser;
  /**
   * Shows the run button as busy, while isSaving disables it. The switch and the other buttons
   * take no notice of either.
   */
  isRunning: boolean;
  isSaving: boolean;
  /** Its community is no longer connected. */
  isTargetLost: boolean;
  presses: ParserPresses;
};

/**
 * A parser of an unknown kind gets neither the run nor the feed button, but it can still be
 * opened, switched and deleted.
 */
export function ParserRow({ parser, isRunning, isSaving, isTargetLost, presses }: Props) {
  const today = useToday();
  const nameLines = useTitleLines();
  const { id, name, parser_type, is_active, is_snapshot, last_run, last_status } = parser;
  // The switch shows this value and sends presses through its ask, while the note about the common
  // search below keeps reading the stored is_active. The parser's id is part of the key, so cards
  // don't share a value.
  const active = useWantedValue({ id: `parser ${id}`, stored: is_active, queryKey: parsersKey });
  const isVk = isVkParser(parser);
  // Undefined for a VK parser or an unknown kind that has no cron. A known parser of another kind
  // is described even without one, so its card still gets a schedule line. More than that line
  // hangs on this: the note about lost targets needs a schedule, and for a known parser it decides
  // between the run button and the feed button.
  const schedule =
    (isVk || !isKnownParser(parser)) && !parser.cron ? undefined : cronDescribe(parser.cron ?? '');
  const kind = KINDS[parser_type];
  // The filter drops false and undefined, leaving zero to two badges. Their labels serve as React
  // keys, so they must differ within a card.
  const badges = [is_snapshot && { label: 'Афиша' }, kind].filter((badge) => !!badge);
  // A search has a keyword where the others have an address; the magnifier icon in front of it
  // follows the same test.
  const source = parser_type === 'vk_search' ? parser.keyword : parser.source_url;
  // False for 'idle', which leaves the whole status note out, even when last_run is set.
  const status = last_status !== 'idle' && parserStatusLabel(last_status);
  // The same sentence in two forms: the exact date and time for the eye, the 'moment' form for the
  // screen reader. Without last_run the brackets are left out as well.
  const describeStatus = (form: 'moment' | 'dd.MM.yyyy, HH:mm:ss') =>
    `Статус: ${status}${last_run ? ` (${formatDate(last_run, form, today)})` : ''}`;
  // The order here is the order on the card and in speech. Each entry is false or undefined when
  // it doesn't apply and is filtered out at the end. The text is also the React key of its line,
  // so two notes of one card must not read the same. A note without spoken is read out as it is
  // written.
  const notes = [
    isVk && { text: is_active ? 'В общем поиске' : 'Скрыт из общего поиска' },
    schedule && { text: schedule.text, isProblem: !schedule.valid, lines: 2 },
    status && {
      text: describeStatus('dd.MM.yyyy, HH:mm:ss'),
      spoken: describeStatus('moment'),
      isProblem: last_status === 'failed',
    },
    schedule && isTargetLost && { text: LOST_TARGETS_TEXT, isProblem: true },
    is_snapshot && { text: 'Афиша: публикуется, только когда изменилась' },
  ].filter((note) => !!note);
  return (
    <CardFrame subject={quoteName(name)}>
      <View style={styles.top}>
        <AppPress
          onPress={() => presses.onOpen(parser)}
          accessibilityLabel={[
            `${name || 'Парсер'}: настройки`,
            kind?.label,
            source,
            ...notes.map(({ text, spoken }) => spoken ?? text),
          ]
            .filter(Boolean)
            .join(', ')}
          style={styles.about}
        >
          <View style={styles.title}>
            <AppText variant="action" numberOfLines={nameLines} style={styles.name}>
              {name}
            </AppText>
            {badges.map((badge) => (
              <KindBadge key={badge.label} {...badge} />
            ))}
          </View>
          <View style={styles.source}>
            {parser_type === 'vk_search' && <AppIcon icon={Search} size={13} />}
            <AppText variant="note" tone="sub" numberOfLines={1} style={styles.name}>
              {source}
            </AppText>
          </View>
          {notes.map(({ text, isProblem, lines }) => (
            <AppText
              key={text}
              variant="note"
              tone={isProblem ? 'err' : 'sub'}
              numberOfLines={lines}
            >
              {text}
            </AppText>
          ))}
        </AppPress>
        <ToggleSwitch
          value={active.value}
          onValueChange={(isActive) =>
            void active.ask(
              isActive,
              (wanted) => presses.onToggle(parser, wanted),
              'Парсер не изменён',
            )
          }
          largeTarget
          accessibilityLabel={isVk ? 'Показывать в общем поиске' : 'Включить парсер'}
        />
      </View>
      <CardActions>
        <CardActionGroup>
          {!isKnownParser(parser) ? null : schedule ? (
            <CardButton
              label="Запустить сейчас"
              variant="main"
              edge="left"
              busy={isRunning}
              disabled={isSaving}
              onPress={() => presses.onRun(parser)}
            />
          ) : (
            <CardButton
              label="Открыть ленту"
              variant="main"
              edge="left"
              onPress={() => presses.onOpenFeed(parser)}
            />
          )}
        </CardActionGroup>
        <CardActionGroup isLast>
          <IconButton
            icon={Trash}
            size="sm"
            tone="sub"
            label="Удалить парсер"
            onPress={() => presses.onDelete(parser)}
          />
        </CardActionGroup>
      </CardActions>
    </CardFrame>
  );
}

function KindBadge({ label, color }: Badge) {
  const { colors, ink } = useAppTheme();
  // A colored badge takes both its background and its text color from tintLabel, which is given g1
  // to work with; a plain one uses g2 with the subdued ink.
  const { fill, text } = color ? tintLabel(color, colors.g1) : { fill: colors.g2, text: ink.sub };
  return (
    <View style={[styles.badge, { backgroundColor: fill }]}>
      <AppText variant="tiny" style={{ color: text }}>
        {label}
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  top: { flexDirection: 'row', alignItems: 'flex-start', gap: Spacing.md, paddingTop: Spacing.md },
  about: { flex: 1, minWidth: 0, gap: Spacing.xs },
  title: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: Spacing.sm,
    rowGap: Spacing.xs,
  },
  name: { flexShrink: 1 },
  badge: { paddingHorizontal: 6, paddingVertical: 2, borderRadius: Radius.sm },
  source: { flexDirection: 'row', alignItems: 'center', gap: Spacing.xs },
});
