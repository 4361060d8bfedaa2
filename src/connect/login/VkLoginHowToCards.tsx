import Check from 'lucide-react-native/icons/check';
import { StyleSheet, View } from 'react-native';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { HOW_TO_CARDS, LOGGED_IN_AS } from './vkLoginTexts';

const SAMPLE_NAME = 'Анна Смирнова';

/** Explains the pages that the user will see at VK, with a small drawing of each. */
export function VkLoginHowToCards() {
  const { colors } = useAppTheme();
  const drawings = [
    <AllowDrawing key="allow" />,
    <ConfirmDrawing key="confirm" />,
    <DoneDrawing key="done" />,
  ];
  return (
    <View style={styles.list}>
      {HOW_TO_CARDS.map(({ title, text }, index) => (
        <View key={title} style={[styles.card, { backgroundColor: colors.g1 }]}>
          <AppText variant="title" tone="accent" style={styles.number}>
            {index + 1}
          </AppText>
          <View style={styles.content}>
            <View
              aria-hidden
              importantForAccessibility="no-hide-descendants"
              style={[styles.screen, { backgroundColor: colors.bg, borderColor: colors.border }]}
            >
              {drawings[index]}
            </View>
            <AppText>{text}</AppText>
          </View>
        </View>
      ))}
    </View>
  );
}

function AllowDrawing() {
  const { colors } = useAppTheme();
  return (
    <>
      <AppText variant="tiny" tone="sub">
        Razude запрашивает доступ
      </AppText>
      <View style={[styles.bar, { backgroundColor: colors.g3 }]} />
      <View style={[styles.bar, styles.shortBar, { backgroundColor: colors.g3 }]} />
      <Pill text="Разрешить" />
    </>
  );
}

const ConfirmDrawing = () => (
  <>
    <AppText variant="tiny" tone="sub">
      {`Страница ${SAMPLE_NAME} подключается к аккаунту a…@example.com. Это вы?`}
    </AppText>
    <Pill text="Да, это я" />
  </>
);

const DoneDrawing = () => (
  <View style={styles.done}>
    <AppIcon icon={Check} size={28} tone="ok" />
    <AppText variant="tiny">{`${LOGGED_IN_AS} ${SAMPLE_NAME}`}</AppText>
  </View>
);

function Pill({ text }: { text: string }) {
  const { fills } = useAppTheme();
  return (
    <View style={[styles.pill, { backgroundColor: fills.accent }]}>
      <AppText variant="tiny" tone="onAccent">
        {text}
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  list: { gap: Spacing.sm },
  card: {
    flexDirection: 'row',
    gap: Spacing.md,
    padding: Spacing.lg,
    borderRadius: Radius.card,
  },
  number: { minWidth: 16 },
  content: { flex: 1, gap: Spacing.md },
  screen: {
    minHeight: 72,
    justifyContent: 'center',
    gap: Spacing.xs + 2,
    padding: Spacing.md,
    borderRadius: Radius.md,
    borderWidth: 1,
  },
  bar: { height: 6, borderRadius: Radius.full },
  shortBar: { width: '60%' },
  pill: {
    alignSelf: 'flex-start',
    paddingHorizontal: Spacing.md,
    paddingVertical: Spacing.xs,
    borderRadius: Radius.full,
  },
  done: { alignItems: 'center', gap: Spacing.xs },
});
