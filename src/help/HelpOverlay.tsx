import { StyleSheet } from 'react-native';
import { HelpScreen } from '@/help/HelpScreen';
import { useTabNavigation } from '@/navigation/TabNavigationContext';
import { OpenedPage } from '@/ui/layout/OpenedPage';
import { SideMargins } from '@/ui/layout/SideMargins';

/** Shows help above everything else, from `openHelp` to `closeHelp`. */
export function HelpOverlay() {
  const { helpParams, closeHelp } = useTabNavigation();
  if (!helpParams) return null;
  const { page, anchor } = helpParams;
  return (
    <OpenedPage style={styles.layer}>
      <SideMargins>
        <HelpScreen
          key={`${page}:${anchor ?? ''}`}
          page={page}
          anchor={anchor}
          onBack={closeHelp}
        />
      </SideMargins>
    </OpenedPage>
  );
}

const styles = StyleSheet.create({ layer: { zIndex: 120 } });
