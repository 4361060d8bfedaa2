const SHOWN_MS = 2000;

export function showShortToast(text: string) {
  const toast = document.createElement('div');
  toast.setAttribute('role', 'status');
  toast.textContent = text;
  toast.style.cssText =
    'position:fixed;left:50%;bottom:64px;transform:translateX(-50%);padding:12px 20px;border-radius:24px;' +
    'background:#3a3a3c;color:#fff;font:14px system-ui,sans-serif;white-space:nowrap;pointer-events:none;z-index:9999';
  document.body.append(toast);
  setTimeout(() => toast.remove(), SHOWN_MS);
}
