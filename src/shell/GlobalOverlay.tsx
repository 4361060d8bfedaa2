import type { PropsWithChildren } from 'react';
import { StyleSheet } from 'react-native';
import { KeepActiveGroup } from '@/core/community/activeGroup';
import { HelpOverlay } from '@/help/HelpOverlay';
import { LeaveQuestionsProvider } from '@/navigation/leaveQuestion';
import type { OverlayKey, OverlayPayloads } from '@/navigation/overlayKeys';
import { useTabNavigation } from '@/navigation/TabNavigationContext';
import { BackFallback } from '@/ui/layout/BackFallback';
import { OpenedPage } from '@/ui/layout/OpenedPage';
import { SideMargins } from '@/ui/layout/SideMargins';
import { UnderLayer } from '@/ui/layout/UnderLayer';
import { BottomSheetHost } from '@/ui/sheets/BottomSheetHost';
import type { Screens } from './screens';

type Props = { screens: Screens | undefined };

/** Draws what is open above the tabs: an overlay, over it pages of VK, over all of them help. */
export function GlobalOverlay({ screens }: Props) {
  const {
    activeOverlay,
    overlayNavigationId,
    closeOverlay,
    vkEntities,
    closeVkEntity,
    helpParams,
    overlayQuestions,
  } = useTabNavigation();
  return (
    <>
      {activeOverlay && (
        <Layer
          key={activeOverlay}
          order={100}
          isCovered={Boolean(vkEntities.length > 0 || helpParams)}
          onBack={() => overlayQuestions.ask(closeOverlay)}
        >
          {/* Statistics are only looked at. Everything else is opened to do something in this community. */}
          <KeepActiveGroup isInUse={activeOverlay !== 'stats'} opening={overlayNavigationId}>
            {screens && <OverlayScreen name={activeOverlay} screens={screens.overlayScreens} />}
          </KeepActiveGroup>
        </Layer>
      )}
      {vkEntities.map((params, index) => (
        <Layer
          // biome-ignore lint/suspicious/noArrayIndexKey: the same page can be open twice, one over the other.
          key={index}
          order={110}
          isCovered={Boolean(index < vkEntities.length - 1 || helpParams)}
          // Closing a VK page asks no question: text in the overlay below it stays.
          onBack={closeVkEntity}
        >
          {screens && <screens.VkEntityLayerScreen params={params} onBack={closeVkEntity} />}
        </Layer>
      ))}
      <HelpOverlay />
    </>
  );
}

type LayerProps = PropsWithChildren<{ order: number; isCovered: boolean; onBack: () => void }>;

function Layer({ order, isCovered, onBack, children }: LayerProps) {
  const { overlayQuestions } = useTabNavigation();
  return (
    <OpenedPage style={{ zIndex: order }}>
      <UnderLayer isCovered={isCovered} style={styles.fill}>
        <BackFallback onBack={onBack} />
        <LeaveQuestionsProvider value={overlayQuestions}>
          <BottomSheetHost>
            <SideMargins>{children}</SideMargins>
          </BottomSheetHost>
        </LeaveQuestionsProvider>
      </UnderLayer>
    </OpenedPage>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });

type ScreenProps<Key> = { name: Key; screens: Screens['overlayScreens'] };

function OverlayScreen<Key extends OverlayKey>({ name, screens }: ScreenProps<Key>) {
  const { overlayPayload, overlayNavigationId, closeOverlay } = useTabNavigation();
  const draw = screens[name];
  return draw({
    payload: overlayPayload as OverlayPayloads[Key] | undefined,
    navigationId: overlayNavigationId,
    onBack: closeOverlay,
  });
}
