import { useEffect, useEffectEvent, useLayoutEffect, useRef } from "react";
import { createPortal } from "react-dom";
import { onBackKey } from "./back_key";
import { ignoreHeldFinger } from "./held_finger";
import type { WindowLayerProps } from "./types/window_layer";

const layers: HTMLElement[] = [];

/** Only the uppermost layer can be reached, by pointer, keyboard and screen reader alike. */
function shieldPage(): void {
  const top = layers.at(-1);
  for (const element of document.body.children) {
    if (element instanceof HTMLElement) {
      const isShielded = top !== undefined && element !== top;
      element.inert = isShielded;
      element.ariaHidden = isShielded ? "true" : null;
    }
  }
}

/** Covers the whole window for as long as it is mounted, above the screens and every earlier layer. */
export function WindowLayer({ label, role = "dialog", describedBy, onBack, children }: WindowLayerProps) {
  const layer = useRef<HTMLDivElement>(null);
  const back = useEffectEvent(onBack);
  useEffect(
    () =>
      onBackKey(() => {
        back();
        return true;
      }),
    [],
  );
  useLayoutEffect(() => {
    const element = layer.current;
    if (!element) {
      return;
    }
    layers.push(element);
    shieldPage();
    // A field in the layer may have taken the focus already.
    if (!element.contains(document.activeElement)) {
      element.focus();
    }
    return () => {
      layers.splice(layers.indexOf(element), 1);
      shieldPage();
    };
  }, []);
  useLayoutEffect(ignoreHeldFinger, []);
  const semantics = { role, "aria-modal": true, "aria-label": label, "aria-describedby": describedBy };
  return createPortal(
    <div
      ref={layer}
      {...semantics}
      data-layer
      tabIndex={-1}
      style={{ position: "fixed", inset: 0, display: "flex", flexDirection: "column" }}
    >
      {children}
    </div>,
    document.body,
  );
}
