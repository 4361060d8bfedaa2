/*
 * Shows a spinner with a line of text for the stage a publication is in. The text is a polite live
 * region, so a screen reader can announce the change from sending to checking without
 * interrupting.
 */
import { ActivityIndicator, StyleSheet } from 'react-native';
import { CHECKING_OUTCOME_TEXT, type Publication } from '@/garage/data/writes/publications';
import { CardActions } from '@/ui/card/CardButton';
import { cardStyles } from '@/ui/card/CardHeader';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';

/**
 * The `Record` type makes a new publication stage fail to compile until it has a text here.
 */
const TEXTS: Record<Publication, string> = {
  sending: 'Отправляется…',
  checking: CHECKING_OUTCOME_TEXT,
};

/** Replaces a card's buttons while its post is being published. */
export function PublicationNote({ publication }: { publication: Publication }) {
  const { ink } = useAppTheme();
  return (
    <CardActions>
      <ActivityIndicator size="small" color={ink.accent} />
      <AppText tone="sub" aria-live="polite" style={[cardStyles.note, styles.text]}>
        {TEXTS[publication]}
      </AppText>
    </CardActions>
  );
}

const styles = StyleSheet.create({ text: { flex: 1, marginTop: 0 } });
