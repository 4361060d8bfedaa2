import { StyleSheet, View } from 'react-native';
import { TemplateEditScreen } from './TemplateEditScreen';

/** The screen for a new template, over a post editor. */
export function NewTemplateLayer({ onBack }: { onBack: () => void }) {
  return (
    <View style={StyleSheet.absoluteFill}>
      <TemplateEditScreen onBack={onBack} />
    </View>
  );
}
