import { type ComponentRef, Fragment, type RefObject, useRef } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useOrdReports } from '@/ads/ordReports';
import { useActiveGroup } from '@/core/community/activeGroup';
import { useMe } from '@/core/session/useMe';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { useTeamEnabled } from '@/team/data/useTeamEnabled';
import { StickySaveBar } from '@/ui/form/StickySaveBar';
import { AppGroup } from '@/ui/kit/AppGroup';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { useIsInFront } from '@/ui/layout/BackHandlerScope';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { HubRow } from '@/ui/settings/HubRow';
import { useTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { useSettingsForm } from '../form/SettingsFormProvider';
import type { HubFacts, SettingsPage } from '../SettingsPage';
import { settingsPages } from '../settingsPages';
import { SettingsPlaceholder } from './SettingsPlaceholder';

type Props = {
  onOpen: (page: SettingsPage) => void;
  /** Kept by the parent: an open page replaces the hub, which then returns to where it was. */
  scrollOffset: RefObject<number>;
};

/** The list of all settings pages, each with a summary of its current values. */
export function SettingsHub({ onOpen, scrollOffset }: Props) {
  const { bottom } = useScreenInsets();
  const settingsForm = useSettingsForm();
  const { form, settings } = settingsForm;
  const { activeGroup } = useActiveGroup();
  // Loaded here, as the hub is mounted before the tab is first shown: a long address wraps, and arriving
  // later it would push the rows below.
  const { data: me } = useMe({ subscribed: useIsInFront() });
  const { data: ordReports } = useOrdReports(settings?.ord_enabled === true);
  const looks = useTheme();
  const hasTeams = useTeamEnabled();
  const navigation = useNavigationActions();
  const scroll = useRef<ComponentRef<typeof ScrollView>>(null);

  const facts: HubFacts = {
    form,
    settings,
    activeGroupName: activeGroup?.display_name,
    email: me?.email,
    looks,
    hasTeams,
    ordReports: ordReports ?? [],
  };
  const sections = settingsPages.map(({ label, rows }) => ({
    label,
    rows: rows.filter(
      (row) => (settings || row.isIndependent) && (!row.isOffered || row.isOffered(facts)),
    ),
  }));

  return (
    <View style={styles.fill}>
      <ScrollView
        keyboardShouldPersistTaps="handled"
        ref={scroll}
        showsVerticalScrollIndicator={false}
        contentContainerStyle={[styles.content, { paddingBottom: Spacing.xl + bottom }]}
        scrollEventThrottle={100}
        onScroll={({ nativeEvent }) => {
          scrollOffset.current = nativeEvent.contentOffset.y;
        }}
        onContentSizeChange={() => {
          scroll.current?.scrollTo({ y: scrollOffset.current, animated: false });
        }}
      >
        {!settings && <SettingsPlaceholder />}
        {sections.map(
          ({ label, rows }) =>
            rows.length > 0 && (
              <Fragment key={rows[0]?.title}>
                {label && <SectionLabel>{label}</SectionLabel>}
                <AppGroup>
                  {rows.map((row) => {
                    const badge = row.badge?.(facts);
                    return (
                      <HubRow
                        key={row.title}
                        icon={row.icon}
                        title={row.title}
                        subtitle={
                          typeof row.summary === 'string' ? row.summary : row.summary(facts)
                        }
                        badge={badge?.count}
                        badgeTone={badge?.isError ? 'error' : 'default'}
                        onPress={() => ('route' in row ? onOpen(row) : row.open(navigation))}
                      />
                    );
                  })}
                </AppGroup>
              </Fragment>
            ),
        )}
      </ScrollView>
      <StickySaveBar form={settingsForm} />
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  content: { paddingTop: Spacing.lg },
});
