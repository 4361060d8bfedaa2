import { type ComponentRef, useRef, useState } from 'react';
import type { View } from 'react-native';
import { hapticLight } from '@/platform/haptics';
import { Spacing } from '@/ui/tokens';
import type { MenuItem, MenuPosition } from './ContextMenu';

type OpenMenu = { items: MenuItem[]; position: MenuPosition };

/**
 * One menu of a row or card. `menuRef` goes on the view the menu hangs from (with `collapsable={false}`, or
 * Android has nothing to measure), `menuProps` on the `ContextMenu`; an item's action calls `closeMenu` first.
 */
export function useContextMenu() {
  const menuRef = useRef<ComponentRef<typeof View>>(null);
  const [menu, setMenu] = useState<OpenMenu | null>(null);
  const closeMenu = () => setMenu(null);

  const openMenu = (items: MenuItem[]) => {
    hapticLight();
    menuRef.current?.measureInWindow((_x, y, _width, height) =>
      setMenu({ items, position: { top: y + height + Spacing.xs, right: Spacing.lg } }),
    );
  };

  return {
    menuRef,
    openMenu,
    closeMenu,
    menuProps: {
      visible: menu !== null,
      items: menu?.items ?? [],
      position: menu?.position ?? { top: 0, right: 0 },
      onClose: closeMenu,
    },
  };
}
