/*
 * Holds whether support is open; `openSupport` also works outside components, as it goes through
 * `getState`.
 */
import { create } from 'zustand';

type SupportState = {
  isOpen: boolean;
  open: () => void;
  close: () => void;
};

export const useSupportStore = create<SupportState>((set) => ({
  isOpen: false,
  open: () => set({ isOpen: true }),
  close: () => set({ isOpen: false }),
}));

export function openSupport() {
  useSupportStore.getState().open();
}

/**
 * Looks for a stem, so endings don't matter.
 */
export function mentionsSupport(text: string | null | undefined): boolean {
  return text?.toLowerCase().includes('поддержк') ?? false;
}
