import { useState } from 'react';

/** The state of one `ImageViewer`, for the screen that shows it. */
export function useImageViewer() {
  const [state, setState] = useState({ visible: false, index: 0, images: [] as { uri: string }[] });
  return {
    ...state,
    open: (addresses: string[], index = 0) =>
      setState({ visible: true, index, images: addresses.map((uri) => ({ uri })) }),
    close: () => setState((current) => ({ ...current, visible: false })),
  };
}
