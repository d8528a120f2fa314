import { useEffect, useEffectEvent, useImperativeHandle, useLayoutEffect, useRef, useState } from "react";
import { Pressable, ScrollView, StyleSheet, useWindowDimensions, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { clipStyle } from "./clip_style";
import { ignoreHeldFinger } from "./held_finger";
import { MotionView } from "./motion_view";
import { findRest, getBottomMargin, getPanelPlaces, type PanelPlaces } from "./panel_places";
import type { SlideUpPanelProps } from "./types/slide_up_panel";

const SLIDE_MS = 200;

interface Drag {
  x: number;
  y: number;
  /** How far the content was scrolled. */
  scrolled: number;
  /** Whom the finger moves, once that is clear. */
  moves?: "panel" | "content";
}

/**
 * A sheet that rises from the bottom of the window and can be dragged.
 *
 * `@lodev09/react-native-true-sheet`, which Android uses, can't be told where to come to rest after a drag. Its
 * browser's side would add 35 kB to the compressed script.
 */
export function SlideUpPanel({
  ref,
  header,
  widthBeside = 0,
  allowStayMiddle = true,
  onRequestClose,
  children,
  ...place
}: SlideUpPanelProps) {
  const { height } = useWindowDimensions();
  const { bottom } = useSafeAreaInsets();
  const bottomMargin = getBottomMargin(bottom);
  const places = getPanelPlaces(height, bottomMargin, place);
  const frame = useRef<View>(null);
  const content = useRef<ScrollView>(null);
  const drag = useRef<Drag>(undefined);
  const [rest, setRest] = useState<keyof PanelPlaces>("middle");
  /** How far a finger has moved the panel. */
  const [moved, setMoved] = useState<number>();
  const isClosing = rest === "closed";

  const getScroller = (): HTMLElement | undefined => {
    const element: unknown = content.current?.getScrollableNode();
    return element instanceof HTMLElement ? element : undefined;
  };
  const close = () => setRest("closed");
  const scrollToTop = () => getScroller()?.scrollTo({ top: 0 });
  useImperativeHandle(ref, () => ({ closeWithAnimation: close, scrollToTop }));

  const begin = useEffectEvent(({ touches }: TouchEvent) => {
    const [finger] = touches;
    drag.current = finger && {
      x: finger.clientX,
      y: finger.clientY,
      scrolled: getScroller()?.scrollTop ?? 0,
    };
  });
  const follow = useEffectEvent((event: TouchEvent) => {
    const [finger] = event.touches;
    if (!drag.current || !finger || isClosing) {
      return;
    }
    const { x, y, scrolled } = drag.current;
    const distance = finger.clientY - y;
    const isSideways = Math.abs(finger.clientX - x) > Math.abs(distance);
    const isOnContent = event.target instanceof Node && getScroller()?.contains(event.target);
    const scrolls = isOnContent && rest === "top" && (distance < 0 || scrolled > 0);
    drag.current.moves ??= isSideways || scrolls ? "content" : "panel";
    if (drag.current.moves === "content") {
      return;
    }
    event.preventDefault();
    setMoved(distance);
    // What is left of the way once the panel is at the top goes to the content.
    const beyond = places.top - places[rest] - distance;
    if (isOnContent && beyond > 0) {
      getScroller()?.scrollTo({ top: beyond });
    }
  });
  const release = useEffectEvent(() => {
    if (moved !== undefined) {
      const next = findRest(places, rest, moved, allowStayMiddle);
      setRest(next);
      setMoved(undefined);
      if (moved > 0 && next !== "top") {
        scrollToTop();
      }
    }
    drag.current = undefined;
  });
  useEffect(() => {
    const element: unknown = frame.current;
    if (!(element instanceof HTMLElement)) {
      return;
    }
    const listening = new AbortController();
    const { signal } = listening;
    element.addEventListener("touchstart", (event) => begin(event), { passive: true, signal });
    element.addEventListener("touchmove", (event) => follow(event), { passive: false, signal });
    element.addEventListener("touchend", () => release(), { signal });
    element.addEventListener("touchcancel", () => release(), { signal });
    return () => listening.abort();
  }, []);

  useLayoutEffect(ignoreHeldFinger, []);

  // A finger leaves a little of the way, at whose end the panel says that it has gone.
  const lowest = moved === undefined ? places.closed : places.closed - 1;
  const offset = Math.min(Math.max(places[rest] + (moved ?? 0), places.top), lowest);
  const hidden = places[rest] - places.top;
  return (
    <View ref={frame} style={styles.frame}>
      <Pressable style={StyleSheet.absoluteFill} onPress={close} tabIndex={-1} aria-hidden />
      <View style={[styles.room, { left: widthBeside }]}>
        <MotionView
          style={[styles.panel, { height: height - places.top }]}
          pose={{ translateY: offset }}
          from={{ translateY: places.closed }}
          duration={moved === undefined ? SLIDE_MS : 0}
          onRest={isClosing ? onRequestClose : undefined}
        >
          {header}
          <ScrollView
            ref={content}
            // What lies below the window can be scrolled into it, also by the focus.
            style={[styles.content, { scrollPaddingBottom: hidden + bottomMargin } as object]}
            contentContainerStyle={{ paddingBottom: hidden + bottomMargin }}
          >
            {children}
          </ScrollView>
        </MotionView>
      </View>
    </View>
  );
}

/** Only a browser knows these styles. */
const CONTENT: object = { overscrollBehavior: "contain" };

const styles = StyleSheet.create({
  frame: { ...clipStyle, flex: 1, backgroundColor: "rgba(0, 0, 0, 0.3)" },
  room: { position: "absolute", inset: 0, pointerEvents: "box-none" },
  panel: {
    alignSelf: "center",
    width: "100%",
    maxWidth: 640,
    borderTopLeftRadius: 2,
    borderTopRightRadius: 2,
    backgroundColor: "white",
    overflow: "hidden",
  },
  content: { flex: 1, ...CONTENT },
});
