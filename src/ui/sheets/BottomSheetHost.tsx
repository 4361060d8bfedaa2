import { BottomSheetModalProvider } from '@gorhom/bottom-sheet';
import {
  createContext,
  type Dispatch,
  type PropsWithChildren,
  type RefObject,
  type SetStateAction,
  use,
  useEffect,
  useId,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { type HostInstance, StyleSheet, View, type ViewProps } from 'react-native';
import { behindSheetStyle } from '@/platform/screen/coveredStyle';
import {
  getReaderPlace,
  moveReaderInto,
  type ReaderPlace,
  returnReader,
} from '@/platform/screen/readerFocus';
import { BackHandlerScope, useIsInFront } from '@/ui/layout/BackHandlerScope';

/** The ids of the open sheets, the topmost last. */
const OpenSheets = createContext<readonly string[]>([]);
const SetOpenSheets = createContext<Dispatch<SetStateAction<readonly string[]>>>(() => {});

/**
 * Renders the sheets that its children open, above all of them, and hides from screen readers what is behind. A sheet's
 * content gets the React contexts of this host, not those of the component that opens it, so each overlay has a host
 * inside its own providers.
 */
export function BottomSheetHost({ children }: PropsWithChildren) {
  const [open, setOpen] = useState<readonly string[]>([]);
  return (
    <SetOpenSheets value={setOpen}>
      <OpenSheets value={open}>
        <BottomSheetModalProvider>
          <Page>{children}</Page>
        </BottomSheetModalProvider>
      </OpenSheets>
    </SetOpenSheets>
  );
}

function Page({ children }: PropsWithChildren) {
  const isCovered = use(OpenSheets).length > 0;
  const view = useRef<HostInstance>(null);
  return (
    <Behind view={view} isCovered={isCovered} style={[styles.fill, isCovered && behindSheetStyle]}>
      {children}
    </Behind>
  );
}

/**
 * `Layer` holds a sheet and its backdrop. Call `takeReader` when the sheet has reached a height: the first time that moves
 * the screen reader into it.
 */
export function useSheetLayer(isOpen: boolean) {
  const id = useId();
  const setOpen = use(SetOpenSheets);
  const view = useRef<HostInstance>(null);
  const hasReader = useRef(false);
  useEffect(() => {
    if (!isOpen) return;
    setOpen((others) => [...others, id]);
    return () => {
      hasReader.current = false;
      setOpen((all) => all.filter((each) => each !== id));
    };
  }, [id, isOpen, setOpen]);

  const [Layer] = useState(() => ({ children }: PropsWithChildren) => {
    const open = use(OpenSheets);
    // A sheet that slides away is out of sight: screen readers skip it, and a failure that comes now is told in a toast.
    return (
      <Behind
        view={view}
        isCovered={open.at(-1) !== id}
        pointerEvents="box-none"
        style={StyleSheet.absoluteFill}
      >
        <BackHandlerScope active={open.includes(id)}>{children}</BackHandlerScope>
      </Behind>
    );
  });
  return {
    Layer,
    takeReader() {
      if (hasReader.current || !view.current) return;
      hasReader.current = true;
      void moveReaderInto(view.current);
    },
  };
}

type BehindProps = ViewProps & { view: RefObject<HostInstance | null>; isCovered: boolean };

/** Screen readers skip it while it is covered. Then, or once an overlay above it is closed, they return to where they were. */
function Behind({ view, isCovered, ...props }: BehindProps) {
  const isInSight = useIsInFront() && !isCovered;
  const place = useRef<ReaderPlace>([]);
  useLayoutEffect(() => {
    if (isInSight) returnReader(place.current);
    else if (view.current) place.current = getReaderPlace(view.current);
  }, [isInSight, view]);
  // Android would move everything in a collapsable view to a new one, and a text field would lose its keyboard.
  return <View {...props} ref={view} aria-hidden={isCovered} collapsable={false} />;
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
