import { type ComponentRef, useRef, useState } from 'react';
import type { View } from 'react-native';
import { hapticLight } from '@/platform/haptics';
import { Spacing } from '@/ui/tokens';
import type { MenuItem, MenuPosition } from './ContextMenu';

type OpenMenu = { items: MenuItem[]; position: MenuPosition };

/**
 * The context menu of a row or card. `menuRef` belongs on the view that the menu opens at, which needs
 * `collapsable={false}` to be measured on Android, and `menuProps` on the `ContextMenu`. An item's action must call
 * `closeMenu` first. `openMenu` vibrates by itself, so its button has `haptic="none"`.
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
