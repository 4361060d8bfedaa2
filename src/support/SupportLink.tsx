import { StyleSheet } from 'react-native';
import { useSupportStore } from '@/navigation/supportStore';
import { AppText } from '@/ui/kit/AppText';

/** A link inside running text that opens the support sheet. */
export function SupportLink({ children = 'в поддержку' }: { children?: string }) {
  const open = useSupportStore((state) => state.open);
  return (
    <AppText
      weight="medium"
      tone="accent"
      onPress={open}
      accessibilityRole="link"
      accessibilityLabel={`${children}, открыть поддержку`}
      style={styles.link}
    >
      {children}
    </AppText>
  );
}

const styles = StyleSheet.create({
  link: { textDecorationLine: 'underline' },
});
