export const Spacing = { xs: 4, sm: 8, md: 12, lg: 16, xl: 24, xxl: 32, xxxl: 48 } as const;

export const Radius = { none: 0, sm: 6, md: 10, card: 12, lg: 14, xl: 20, full: 9999 } as const;

export const FontSize = { xs: 11, sm: 12, md: 13, body: 14, lg: 15, xl: 16, xxl: 20 } as const;

export const FontFamily = {
  regular: 'PlusJakartaSans-Regular',
  medium: 'PlusJakartaSans-Medium',
  semibold: 'PlusJakartaSans-SemiBold',
  // Not "Courier New", for which Android uses a proportional font.
  mono: 'monospace',
} as const;

export const Layout = { horizontalPadding: 16, modalMaxWidth: 560 } as const;

export const Overlay = { backdrop: 'rgba(0,0,0,0.55)' } as const;

/** The sizes of all icons; `AppIcon` applies them. */
export const IconSize = { sm: 18, md: 22 } as const;
export const IconStroke = 2;
