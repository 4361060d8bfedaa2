import ArrowDown from 'lucide-react-native/icons/arrow-down';
import ArrowUp from 'lucide-react-native/icons/arrow-up';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { quoteName } from '@/core/community/communityNames';
import type { BotScenario } from '@/records/bot/botScenario';
import { getKnown } from '@/records/recordReader';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppLink } from '@/ui/kit/AppLink';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { ToggleSwitch } from '@/ui/kit/ToggleSwitch';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { OUTCOMES, UNKNOWN_OUTCOME } from './botTables';
import { questionCount } from './editBot';

/** Stable callbacks, so that a letter typed into one button doesn't render the others again. */
export type MenuActions = {
  toggle: (id: string, isOn: boolean) => void;
  expand: (id: string) => void;
  test: (id: string) => void;
  move: (id: string, by: number) => void;
};

type Props = {
  button: BotScenario;
  isFirst: boolean;
  isLast: boolean;
  isBotOn: boolean;
  /** What is wrong with the button or a list below it. */
  problem?: string;
  actions: MenuActions;
  /** The editor of the button, when it is unfolded. */
  children?: ReactNode;
};

/** A button of the bot's menu. */
export function BotMenuButton({
  button,
  isFirst,
  isLast,
  isBotOn,
  problem,
  actions,
  children,
}: Props) {
  const { colors } = useAppTheme();
  const { id, label, emoji, enabled, steps, outcome } = button;
  const isExpanded = children !== undefined;
  const [first = '', ...rest] = getKnown(OUTCOMES, outcome.kind) ?? UNKNOWN_OUTCOME;
  const content = `${questionCount(steps.length)} → ${first.toLowerCase()}${rest.join('')}`;
  return (
    <View style={[styles.button, { borderColor: colors.border }]}>
      <View style={styles.line}>
        <AppPress
          accessibilityLabel={`${isExpanded ? 'Свернуть' : 'Развернуть'} кнопку меню ${quoteName(label)}, ${content}`}
          aria-expanded={isExpanded}
          onPress={() => actions.expand(id)}
          style={styles.header}
        >
          <View style={styles.fill}>
            <AppText variant="row" weight="medium">
              {[emoji, label].filter(Boolean).join(' ')}
            </AppText>
            <AppText variant="note" tone="sub">
              {content}
            </AppText>
          </View>
          <AppIcon icon={isExpanded ? ChevronUp : ChevronDown} />
        </AppPress>
        <ToggleSwitch
          largeTarget
          accessibilityLabel={`Включить кнопку ${quoteName(label)}`}
          value={enabled}
          onValueChange={(isOn) => actions.toggle(id, isOn)}
        />
      </View>
      {!enabled && (
        <AppText variant="note" tone={problem ? 'err' : 'sub'}>
          {problem ? `Не включена: ${problem}` : 'Выключена: подписчики её не видят'}
        </AppText>
      )}
      {enabled && !isBotOn && isExpanded && (
        <AppText variant="note" tone="sub">
          Бот выключен: подписчики её пока не видят
        </AppText>
      )}
      <View style={styles.line}>
        <View style={styles.fill}>
          <AppLink
            title="▶ Проверить"
            accessibilityLabel={`▶ Проверить, ${quoteName(label)}`}
            disabled={problem !== undefined}
            onPress={() => actions.test(id)}
          />
        </View>
        {!isFirst && (
          <IconButton
            icon={ArrowUp}
            size="sm"
            tone="sub"
            label={`Выше: кнопка ${label}`}
            onPress={() => actions.move(id, -1)}
          />
        )}
        {!isLast && (
          <IconButton
            icon={ArrowDown}
            size="sm"
            tone="sub"
            label={`Ниже: кнопка ${label}`}
            onPress={() => actions.move(id, 1)}
          />
        )}
      </View>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  button: {
    gap: Spacing.xs,
    paddingHorizontal: Spacing.md,
    paddingVertical: Spacing.sm,
    borderWidth: 1,
    borderRadius: Radius.md,
  },
  line: { flexDirection: 'row', alignItems: 'center', gap: Spacing.xs },
  header: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: Spacing.sm, minHeight: 48 },
  fill: { flex: 1 },
});
