import { useQueryClient } from '@tanstack/react-query';
import { ScrollView } from 'react-native';
import { useRefetchOnReturn } from '@/core/cache/listFreshness';
import { useTabNavigation } from '@/navigation/TabNavigationContext';
import { SupportRow } from '@/support/SupportRow';
import { AppGroup } from '@/ui/kit/AppGroup';
import { KeyboardScreen } from '@/ui/layout/KeyboardScreen';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { usePullToRefresh } from '@/ui/list/usePullToRefresh';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { LinkSlots } from './links/LinkSlots';
import { NotesSection } from './notes/NotesSection';
import { notesKey } from './notes/notes';
import { HomeSetup } from './setup/HomeSetup';
import { ShortcutsRow } from './shortcuts/ShortcutsRow';
import { shortcutsKey } from './shortcuts/shortcuts';
import { ToolsRow } from './ToolsRow';
import { UpdateBanner } from './update/UpdateBanner';

/** The tab "Le", where the app opens: links to posts go in, posts go out. */
export function HomeScreen() {
  const { colors } = useAppTheme();
  const { bottom } = useScreenInsets();
  const client = useQueryClient();
  const isInFront = useTabNavigation().targetTabKey === 'home';
  useRefetchOnReturn(notesKey, isInFront);
  useRefetchOnReturn(shortcutsKey, isInFront);
  const refreshControl = usePullToRefresh(() =>
    Promise.all([notesKey, shortcutsKey].map((queryKey) => client.refetchQueries({ queryKey }))),
  );
  return (
    <KeyboardScreen>
      <ScrollView
        showsVerticalScrollIndicator={false}
        refreshControl={refreshControl}
        keyboardShouldPersistTaps="handled"
        style={{ backgroundColor: colors.bg }}
        contentContainerStyle={{ paddingTop: Spacing.lg, paddingBottom: Spacing.lg + bottom }}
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
