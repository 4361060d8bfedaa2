/*
 * Keeps which images a viewer shows, at which index, and whether it is visible; `open` replaces
 * all of it.
 */
import { useState } from 'react';

/** The state of an `ImageViewer`: `<ImageViewer {...viewer.shown} />`. */
export function useImageViewer() {
  const [state, setState] = useState({
    visible: false,
    imageIndex: 0,
    images: [] as { uri: string }[],
  });
  return {
    shown: {
      ...state,
      // Images and index stay as they were until the next `open`.
      onRequestClose: () => setState((current) => ({ ...current, visible: false })),
    },
    open: (addresses: string[], index = 0) =>
      setState({
        visible: true,
        imageIndex: index,
        images: addresses.map((uri) => ({ uri })),
      }),
  };
}
