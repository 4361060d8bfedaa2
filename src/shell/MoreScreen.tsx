import CircleQuestion from 'lucide-react-native/icons/circle-question-mark';
import { ScrollView, StyleSheet, Text } from 'react-native';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { SupportRow } from '@/support/SupportRow';
import { AppGroup } from '@/ui/kit/AppGroup';
import { HubRow } from '@/ui/settings/HubRow';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, Spacing } from '@/ui/tokens';

/** Holds the place of the settings tab, with the rows that lead somewhere already. */
export function MoreScreen() {
  const { colors } = useAppTheme();
  const { openHelp } = useNavigationActions();
  return (
    <ScrollView>
      <Text accessibilityRole="header" style={[styles.title, { color: colors.text }]}>
        Ещё
      </Text>
      <AppGroup>
        <SupportRow />
        <HubRow
          icon={CircleQuestion}
          title="Справка"
          subtitle="Как всё устроено, ответы на частые вопросы"
          onPress={() => openHelp({ page: 'start' })}
        />
      </AppGroup>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  title: { fontSize: FontSize.xxl, fontWeight: '700', padding: Spacing.lg },
});
