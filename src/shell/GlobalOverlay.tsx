import type { PropsWithChildren } from 'react';
import { StyleSheet } from 'react-native';
import { HelpOverlay } from '@/help/HelpOverlay';
import { LeaveQuestionsProvider } from '@/navigation/leaveQuestion';
import type { OverlayKey, OverlayPayloads } from '@/navigation/overlayKeys';
import { useTabNavigation } from '@/navigation/TabNavigationContext';
import { useBackPress } from '@/ui/layout/useBackPress';
import { BottomSheetHost } from '@/ui/sheets/BottomSheetHost';
import { useAppTheme } from '@/ui/ThemeProvider';
import { overlayScreens, VkEntityLayerScreen } from './overlayScreens';
import { UnderLayer } from './UnderLayer';

/** Draws what is open above the tabs: an overlay, over it the VK viewer, over both of them help. */
export function GlobalOverlay() {
  const { activeOverlay, closeOverlay, vkEntityParams, closeVkEntity, helpParams } =
    useTabNavigation();
  return (
    <>
      {activeOverlay && (
        <Layer
          key={activeOverlay}
          order={100}
          isCovered={Boolean(vkEntityParams?.owner_id || helpParams)}
          onBack={closeOverlay}
        >
          <OverlayScreen name={activeOverlay} />
        </Layer>
      )}
      {vkEntityParams?.owner_id && (
        <Layer order={110} isCovered={Boolean(helpParams)} onBack={closeVkEntity}>
          <VkEntityLayerScreen params={vkEntityParams} onBack={closeVkEntity} />
        </Layer>
      )}
      <HelpOverlay />
    </>
  );
}

type LayerProps = PropsWithChildren<{ order: number; isCovered: boolean; onBack: () => void }>;

function Layer({ order, isCovered, onBack, children }: LayerProps) {
  const { colors } = useAppTheme();
  const { overlayQuestions } = useTabNavigation();
  return (
    <UnderLayer
      isCovered={isCovered}
      style={[StyleSheet.absoluteFill, { zIndex: order, backgroundColor: colors.bg }]}
    >
      <LayerBackHandler onBack={() => overlayQuestions.ask(onBack)} />
      <LeaveQuestionsProvider value={overlayQuestions}>
        <BottomSheetHost>{children}</BottomSheetHost>
      </LeaveQuestionsProvider>
    </UnderLayer>
  );
}

/** Stands before the layer's screen, so that it is asked after all that the screen brings along. */
function LayerBackHandler({ onBack }: { onBack: () => void }) {
  useBackPress(onBack);
  return null;
}

function OverlayScreen<Key extends OverlayKey>({ name }: { name: Key }) {
  const { overlayPayload, overlayNavigationId, closeOverlay } = useTabNavigation();
  const draw = overlayScreens[name];
  return draw({
    payload: overlayPayload as OverlayPayloads[Key] | undefined,
    navigationId: overlayNavigationId,
    onBack: closeOverlay,
  });
}
