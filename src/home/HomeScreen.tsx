import { useQueryClient } from '@tanstack/react-query';
import Image from 'lucide-react-native/icons/image';
import Pin from 'lucide-react-native/icons/pin';
import { ScrollView } from 'react-native';
import { useRefetchOnReturn } from '@/core/cache/listFreshness';
import { useActiveGroup } from '@/core/community/activeGroup';
import { useNavigationActions, useTabNavigation } from '@/navigation/TabNavigationContext';
import { SupportRow } from '@/support/SupportRow';
import { AppGroup } from '@/ui/kit/AppGroup';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { KeyboardScreen } from '@/ui/layout/KeyboardScreen';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { usePullToRefresh } from '@/ui/list/usePullToRefresh';
import { HubRow } from '@/ui/settings/HubRow';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { LinkSlots } from './links/LinkSlots';
import { NotesSection } from './notes/NotesSection';
import { notesKey } from './notes/notes';
import { HomeSetup } from './setup/HomeSetup';
import { ShortcutsRow } from './shortcuts/ShortcutsRow';
import { shortcutsKey } from './shortcuts/shortcuts';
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

/** What else can be done with the active community. */
function ToolsRow() {
  const { activeGroupId } = useActiveGroup();
  const { openOverlay } = useNavigationActions();
  if (!activeGroupId) return null;
  return (
    <>
      <SectionLabel>Инструменты</SectionLabel>
      <AppGroup>
        <HubRow icon={Image} title="Обложка" onPress={() => openOverlay('cover_editor')} />
        <HubRow icon={Pin} title="Закреп" onPress={() => openOverlay('pinned_post')} />
      </AppGroup>
    </>
  );
}

const HomeSupportCard = () => (
  <AppGroup>
    <SupportRow />
  </AppGroup>
);
