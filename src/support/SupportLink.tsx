import { StyleSheet, Text } from 'react-native';
import { useSupportStore } from '@/navigation/supportStore';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontFamily } from '@/ui/tokens';

/** A link inside running text that opens the support sheet. */
export function SupportLink({ children = 'в\u00A0поддержку' }: { children?: string }) {
  const { ink } = useAppTheme();
  const open = useSupportStore((state) => state.open);
  return (
    <Text
      onPress={open}
      accessibilityRole="link"
      accessibilityLabel={`${children}, открыть поддержку`}
      style={[styles.link, { color: ink.accent }]}
    >
      {children}
    </Text>
  );
}

const styles = StyleSheet.create({
  link: { fontFamily: FontFamily.medium, textDecorationLine: 'underline' },
});
