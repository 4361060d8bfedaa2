import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { ScreenHeader } from '@/ui/layout/ScreenHeader';
import { useAppTheme } from '@/ui/ThemeProvider';

type Props = { groupId?: string; onBack: () => void; children: ReactNode };

export function CoverFrame({ groupId, onBack, children }: Props) {
  const { colors } = useAppTheme();
  return (
    <View style={[styles.screen, { backgroundColor: colors.bg }]}>
      <ScreenHeader title="Редактор обложки" groupId={groupId} topic="cover" onBack={onBack} />
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1 } });
