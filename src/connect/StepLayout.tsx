import EllipsisVertical from 'lucide-react-native/icons/ellipsis-vertical';
import type { ComponentProps, ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { askToSignOut } from '@/drafts/askToSignOut';
import { AppButton } from '@/ui/kit/AppButton';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { KeyboardScreen } from '@/ui/layout/KeyboardScreen';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { ContextMenu } from '@/ui/sheets/ContextMenu';
import { useContextMenu } from '@/ui/sheets/useContextMenu';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';

/** What the wizard passes to the page of each step. */
export type StepFrame = {
  title: string;
  step: number;
  totalSteps: number;
  onBack?: () => void;
  onSkipAll?: () => void;
};

type Props = StepFrame & {
  children: ReactNode;
  next: ComponentProps<typeof AppButton>;
  /** Stands below the main button. */
  hint?: string;
  /** For a button that isn't the step's aim: it stands below the content instead of covering it. */
  isNextBelow?: boolean;
};

/** The page of one step of the connect wizard. */
export function StepLayout({
  title,
  step,
  totalSteps,
  children,
  onBack,
  onSkipAll,
  next,
  hint,
  isNextBelow = false,
}: Props) {
  const { colors } = useAppTheme();
  const { top, bottom } = useScreenInsets();
  const { menuRef, menuProps, openMenu, closeMenu } = useContextMenu();

  function logOut() {
    closeMenu();
    void askToSignOut();
  }

  const footer = (
    <View
      style={[
        styles.footer,
        !isNextBelow && [
          styles.bar,
          { borderColor: colors.sep, paddingBottom: Spacing.md + bottom },
        ],
      ]}
    >
      <View style={styles.buttons}>
        {onBack && (
          <AppButton title="Назад" variant="secondary" fullWidth={false} onPress={onBack} />
        )}
        <View style={styles.fill}>
          <AppButton {...next} />
        </View>
      </View>
      {hint && (
        <AppText variant="note" tone="sub" centred>
          {hint}
        </AppText>
      )}
    </View>
  );
  return (
    <KeyboardScreen
      endsInBar={!isNextBelow}
      style={[styles.fill, { backgroundColor: colors.bg, paddingTop: top }]}
    >
      <View ref={menuRef} collapsable={false} style={styles.header}>
        <AppText variant="title" accessibilityRole="header" style={styles.title}>
          {title}
        </AppText>
        <View style={styles.tools}>
          {onSkipAll && (
            <AppLink title="Пропустить пока" tone="sub" onPress={onSkipAll} style={styles.skip} />
          )}
          <IconButton
            icon={EllipsisVertical}
            label="Ещё"
            tone="sub"
            haptic="none"
            onPress={() =>
              openMenu([{ label: 'Выйти из аккаунта', destructive: true, onPress: logOut }])
            }
          />
        </View>
      </View>
      <ProgressBar current={step} total={totalSteps} />
      <ScrollView
        style={styles.fill}
        contentContainerStyle={[
          styles.content,
          isNextBelow && { paddingBottom: Spacing.xl + bottom },
        ]}
        keyboardShouldPersistTaps="handled"
        showsVerticalScrollIndicator={false}
      >
        {children}
        {isNextBelow && footer}
      </ScrollView>
      {!isNextBelow && footer}
      <ContextMenu {...menuProps} />
    </KeyboardScreen>
  );
}

/** `current` counts from 0. */
function ProgressBar({ current, total }: { current: number; total: number }) {
  const { colors, fills } = useAppTheme();
  return (
    <View style={styles.progress}>
      <View style={[styles.progressLine, { backgroundColor: colors.border }]}>
        <View
          style={[
            styles.progressLine,
            { backgroundColor: fills.edge, width: `${((current + 1) / total) * 100}%` },
          ]}
        />
      </View>
      <AppText variant="note" tone="sub" style={styles.progressText}>
        {`Шаг ${current + 1} из ${total}`}
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  // With large letters the tools move below the title.
  header: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    paddingLeft: Spacing.lg,
    paddingRight: Spacing.sm,
    paddingVertical: Spacing.md,
  },
  title: { flexGrow: 1 },
  tools: { flexDirection: 'row', alignItems: 'center', marginLeft: 'auto', gap: Spacing.sm },
  skip: { alignSelf: 'center' },
  content: { gap: Spacing.lg, padding: Spacing.lg, paddingBottom: Spacing.xl },
  footer: { gap: Spacing.sm },
  bar: {
    paddingHorizontal: Spacing.lg,
    paddingTop: Spacing.md,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  buttons: { flexDirection: 'row', gap: Spacing.sm },
  progress: { gap: Spacing.xs, paddingHorizontal: Spacing.lg, paddingBottom: Spacing.xs },
  progressLine: { height: 3, borderRadius: 2 },
  progressText: { textAlign: 'right' },
});
