/*
 * Lists the numbered steps for making a community's key, followed by a hint for the browser and a
 * warning to keep the key private. The context picks the list, and the rest is the same for both.
 */
import { StyleSheet, View } from 'react-native';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';
import {
  COMMUNITY_BROWSER_HINT,
  COMMUNITY_KEY_SETTINGS_RETURN,
  COMMUNITY_KEY_STEPS,
} from './communityKeyTexts';

/**
 * Relies on the order of the texts: the third one is about pasting in the wizard, so the settings
 * replace it and share the first two.
 */
const [create, rights, paste] = COMMUNITY_KEY_STEPS;
const STEPS = {
  onboarding: [create, rights, paste],
  settings: [create, rights, COMMUNITY_KEY_SETTINGS_RETURN],
};

/** How a community's key is made; `context` is where the user puts it afterwards. */
export function KeyHowToCards({ context = 'onboarding' }: { context?: keyof typeof STEPS }) {
  // The text serves as the React key, so the steps of one list must differ from each other.
  return (
    <View style={styles.list}>
      {STEPS[context].map((text, index) => (
        <View key={text} style={styles.step}>
          <AppText weight="semibold" tone="accent" style={styles.number}>{`${index + 1}.`}</AppText>
          <AppText style={styles.text}>{text}</AppText>
        </View>
      ))}
      <AppText tone="sub">{COMMUNITY_BROWSER_HINT}</AppText>
      <AppText tone="sub">
        Ключ даёт доступ к сообществу. Не публикуйте его и не отправляйте в поддержку.
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  list: { gap: Spacing.md },
  step: { flexDirection: 'row', gap: Spacing.sm },
  number: { fontVariant: ['tabular-nums'] },
  text: { flex: 1 },
});
