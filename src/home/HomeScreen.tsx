import { ScrollView, StyleSheet } from 'react-native';
import { SupportRow } from '@/support/SupportRow';
import { AppGroup } from '@/ui/kit/AppGroup';
import { KeyboardScreen } from '@/ui/layout/KeyboardScreen';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { LinkSlots } from './links/LinkSlots';
import { NotesSection } from './notes/NotesSection';
import { HomeSetup } from './setup/HomeSetup';
import { ShortcutsRow } from './shortcuts/ShortcutsRow';
import { ToolsRow } from './ToolsRow';
import { UpdateBanner } from './update/UpdateBanner';

/** The tab "Le", where the app opens: links to posts go in, posts go out. */
export function HomeScreen() {
  const { colors } = useAppTheme();
  return (
    <KeyboardScreen>
      <ScrollView
        showsVerticalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        style={{ backgroundColor: colors.bg }}
        contentContainerStyle={styles.content}
      >
        <HomeSetup />
        <LinkSlots />
        <UpdateBanner />
        <ShortcutsRow />
        <ToolsRow />
        <HomeSupportCard />
        <NotesSection />
      </ScrollView>
    </KeyboardScreen>
  );
}

function HomeSupportCard() {
  return (
    <AppGroup>
      <SupportRow />
    </AppGroup>
  );
}

const styles = StyleSheet.create({
  content: { paddingVertical: Spacing.lg },
});
