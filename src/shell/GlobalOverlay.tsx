import { type PropsWithChildren, useEffect, useEffectEvent } from 'react';
import { StyleSheet } from 'react-native';
import { HelpOverlay } from '@/help/HelpOverlay';
import type { OverlayKey, OverlayPayloads } from '@/navigation/overlayKeys';
import { useTabNavigation } from '@/navigation/TabNavigationContext';
import { onHardwareBack } from '@/platform/back';
import { BottomSheetHost } from '@/ui/kit/BottomSheetHost';
import { useAppTheme } from '@/ui/ThemeProvider';
import { overlayScreens, VkEntityLayerScreen } from './overlayScreens';
import { UnderLayer } from './UnderLayer';

/** Draws what is open above the tabs: an overlay, over it the VK viewer, over both of them help. */
export function GlobalOverlay() {
  const { activeOverlay, vkEntityParams, closeVkEntity, helpParams } = useTabNavigation();
  useLayerBack();
  return (
    <>
      {activeOverlay && (
        <Layer
          key={activeOverlay}
          order={100}
          isCovered={Boolean(vkEntityParams?.owner_id || helpParams)}
        >
          <OverlayScreen name={activeOverlay} />
        </Layer>
      )}
      {vkEntityParams?.owner_id && (
        <Layer order={110} isCovered={Boolean(helpParams)}>
          <VkEntityLayerScreen params={vkEntityParams} onBack={closeVkEntity} />
        </Layer>
      )}
      <HelpOverlay />
    </>
  );
}

type LayerProps = PropsWithChildren<{ order: number; isCovered: boolean }>;

function Layer({ order, isCovered, children }: LayerProps) {
  const { colors } = useAppTheme();
  return (
    <UnderLayer
      isCovered={isCovered}
      style={[StyleSheet.absoluteFill, { zIndex: order, backgroundColor: colors.bg }]}
    >
      <BottomSheetHost>{children}</BottomSheetHost>
    </UnderLayer>
  );
}

function OverlayScreen<Key extends OverlayKey>({ name }: { name: Key }) {
  const { overlayPayload, overlayNavigationId, overlayBackGuardRef, closeOverlay } =
    useTabNavigation();
  const draw = overlayScreens[name];
  return draw({
    payload: overlayPayload as OverlayPayloads[Key] | undefined,
    navigationId: overlayNavigationId,
    onBack: closeOverlay,
    backGuardRef: overlayBackGuardRef,
  });
}

function useLayerBack() {
  const {
    activeOverlay,
    closeOverlay,
    overlayBackGuardRef,
    vkEntityParams,
    closeVkEntity,
    helpParams,
  } = useTabNavigation();

  const stepBack = useEffectEvent(() => {
    // Help listens for itself.
    if (helpParams) return false;
    if (vkEntityParams) closeVkEntity();
    else if (!overlayBackGuardRef.current?.()) closeOverlay();
    return true;
  });

  const isOpen = Boolean(activeOverlay || vkEntityParams);
  // Installed anew with every layer, to be asked before the listeners that the layer's screen brought along.
  // biome-ignore lint/correctness/useExhaustiveDependencies: see above
  useEffect(() => {
    if (isOpen) return onHardwareBack(() => stepBack());
  }, [isOpen, activeOverlay, vkEntityParams, helpParams]);
}
