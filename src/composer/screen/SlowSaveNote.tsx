import { useEffect, useState } from 'react';
import { StyleSheet, Text } from 'react-native';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize } from '@/ui/tokens';

const PATIENCE_MS = 4000;

/** Without a connection it can take minutes to learn what became of a save; nobody has to wait for that. */
export function SlowSaveNote() {
  const { colors } = useAppTheme();
  const [isSlow, setIsSlow] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setIsSlow(true), PATIENCE_MS);
    return () => clearTimeout(timer);
  }, []);
  if (!isSlow) return null;
  return (
    <Text accessibilityRole="alert" style={[styles.note, { color: colors.sub }]}>
      Сервер пока не отвечает. Можно выйти: черновик сохранён, а о результате мы сообщим
    </Text>
  );
}

const styles = StyleSheet.create({
  note: { fontSize: FontSize.md, lineHeight: 18, textAlign: 'center' },
});
