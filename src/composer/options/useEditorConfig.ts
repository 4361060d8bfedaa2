import { useEffect, useState } from 'react';
import { createStore, useStore } from 'zustand';
import { accountStorageKey } from '@/core/session/accountSession';
import { getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import { type ConfigKey, readConfig } from './editorConfig';

/** Which buttons and options of the composer are shown, as chosen on this device. */
export function useEditorConfig() {
  const [storageKey] = useState(() => accountStorageKey('creativity_editor_config'));
  const [store] = useState(() => createStore(() => readConfig(null)));

  useEffect(() => {
    let isOpen = true;
    getDeviceItem(storageKey)
      .then((stored) => {
        if (isOpen) store.setState(readConfig(stored));
      })
      .catch(() => {});
    return () => {
      isOpen = false;
    };
  }, [store, storageKey]);

  /** Returns whether it is on now. */
  function toggle(key: ConfigKey): boolean {
    const isOn = !store.getState()[key];
    store.setState({ [key]: isOn });
    setDeviceItem(storageKey, JSON.stringify(store.getState())).catch(() => {});
    return isOn;
  }

  return { config: useStore(store), toggle };
}
