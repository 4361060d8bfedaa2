import { StyleSheet, View } from 'react-native';
import { TemplateEditScreen } from './TemplateEditScreen';

/** Stands over an editor whose user wants a template that isn't there yet. */
export function NewTemplateLayer({ onBack }: { onBack: () => void }) {
  return (
    <View style={StyleSheet.absoluteFill}>
      <TemplateEditScreen onBack={onBack} />
    </View>
  );
}
