function measureLowerInset(): number {
  const probe = document.createElement("div");
  probe.style.cssText = "position:fixed;visibility:hidden;height:env(safe-area-inset-bottom)";
  document.documentElement.append(probe);
  const { height } = probe.getBoundingClientRect();
  probe.remove();
  return height;
}

/** Whether the system keeps a strip at the lower edge of the screen for itself. */
export const hasSafeAreaInsets = globalThis.document !== undefined && measureLowerInset() > 0;
