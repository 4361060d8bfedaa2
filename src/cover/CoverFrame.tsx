import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { HelpBeacon } from '@/ui/help/HelpBeacon';
import { ScreenHeader } from '@/ui/layout/ScreenHeader';
import { useAppTheme } from '@/ui/ThemeProvider';
import { IconSize } from '@/ui/tokens';

type Props = { groupId?: string; onBack: () => void; children: ReactNode };

export function CoverFrame({ groupId, onBack, children }: Props) {
  const { colors } = useAppTheme();
  return (
    <View style={[styles.screen, { backgroundColor: colors.bg }]}>
      <ScreenHeader title="Редактор обложки" groupId={groupId} onBack={onBack}>
        <HelpBeacon topic="cover" size={IconSize.md} />
      </ScreenHeader>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1 } });
