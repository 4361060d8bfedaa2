import type { PropsWithChildren } from 'react';
import { StyleSheet } from 'react-native';
import { HelpOverlay } from '@/help/HelpOverlay';
import { LeaveQuestionsProvider } from '@/navigation/leaveQuestion';
import type { OverlayKey, OverlayPayloads } from '@/navigation/overlayKeys';
import { useTabNavigation } from '@/navigation/TabNavigationContext';
import { BackFallback } from '@/ui/layout/BackFallback';
import { UnderLayer } from '@/ui/layout/UnderLayer';
import { BottomSheetHost } from '@/ui/sheets/BottomSheetHost';
import { useAppTheme } from '@/ui/ThemeProvider';
import { overlayScreens, VkEntityLayerScreen } from './overlayScreens';

/** Draws what is open above the tabs: an overlay, over it pages of VK, over all of them help. */
export function GlobalOverlay() {
  const { activeOverlay, closeOverlay, vkEntities, closeVkEntity, helpParams, overlayQuestions } =
    useTabNavigation();
  return (
    <>
      {activeOverlay && (
        <Layer
          key={activeOverlay}
          order={100}
          isCovered={Boolean(vkEntities.length > 0 || helpParams)}
          onBack={() => overlayQuestions.ask(closeOverlay)}
        >
          <OverlayScreen name={activeOverlay} />
        </Layer>
      )}
      {vkEntities.map((params, index) => (
        <Layer
          // biome-ignore lint/suspicious/noArrayIndexKey: the same page can be open twice, one over the other.
          key={index}
          order={110}
          isCovered={Boolean(index < vkEntities.length - 1 || helpParams)}
          // What is being written in an overlay below stays there.
          onBack={closeVkEntity}
        >
          <VkEntityLayerScreen params={params} onBack={closeVkEntity} />
        </Layer>
      ))}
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
      <BackFallback onBack={onBack} />
      <LeaveQuestionsProvider value={overlayQuestions}>
        <BottomSheetHost>{children}</BottomSheetHost>
      </LeaveQuestionsProvider>
    </UnderLayer>
  );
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
