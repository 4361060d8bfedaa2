import { type ComponentRef, Fragment, type RefObject, useRef } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useActiveGroup } from '@/core/community/activeGroup';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { useMe } from '@/core/session/useMe';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { SaveBar } from '@/ui/form/SaveBar';
import { AppGroup } from '@/ui/kit/AppGroup';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { ErrorBanner } from '@/ui/list/ErrorBanner';
import { HubRow } from '@/ui/settings/HubRow';
import { useTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { useSettingsForm } from '../form/SettingsFormProvider';
import type { HubFacts, SettingsPage } from '../SettingsPage';
import { settingsPages } from '../settingsPages';

type Props = {
  onOpen: (page: SettingsPage) => void;
  /** Where the list stood when a page was opened; it takes the hub's place. */
  place: RefObject<number>;
};

/** The list of all settings, each with a line that says how it stands. */
export function SettingsHub({ onOpen, place }: Props) {
  const settingsForm = useSettingsForm();
  const { form, settings, error, reload } = settingsForm;
  const { activeGroup } = useActiveGroup();
  // Asked for before the tab is opened: a long address takes a second line, which would move the rows below.
  const { data: me } = useMe();
  const looks = useTheme();
  const navigation = useNavigationActions();
  const scroll = useRef<ComponentRef<typeof ScrollView>>(null);

  const facts: HubFacts = {
    form,
    settings,
    activeGroupName: activeGroup?.display_name,
    email: me?.email,
    looks,
  };
  const sections = settingsPages.map(({ label, rows }) => ({
    label,
    rows: rows.filter((row) =>
      settings ? (row.isOffered?.(settings) ?? true) : row.isIndependent === true,
    ),
  }));

  return (
    <View style={styles.fill}>
      <ScrollView
        keyboardShouldPersistTaps="handled"
        ref={scroll}
        showsVerticalScrollIndicator={false}
        contentContainerStyle={styles.content}
        scrollEventThrottle={100}
        onScroll={({ nativeEvent }) => {
          place.current = nativeEvent.contentOffset.y;
        }}
        onContentSizeChange={() => {
          scroll.current?.scrollTo({ y: place.current, animated: false });
        }}
      >
        {!settings && error && (
          <ErrorBanner message={extractErrorMessage(error)} onRetry={reload} />
        )}
        {sections.map(
          ({ label, rows }) =>
            rows.length > 0 && (
              <Fragment key={rows[0]?.title}>
                {label && <SectionLabel>{label}</SectionLabel>}
                <AppGroup>
                  {rows.map((row) => (
                    <HubRow
                      key={row.title}
                      icon={row.icon}
                      title={row.title}
                      subtitle={typeof row.summary === 'string' ? row.summary : row.summary(facts)}
                      onPress={() => ('route' in row ? onOpen(row) : row.open(navigation))}
                    />
                  ))}
                </AppGroup>
              </Fragment>
            ),
        )}
      </ScrollView>
      <SaveBar form={settingsForm} />
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  content: { paddingTop: Spacing.lg, paddingBottom: Spacing.xl },
});
