import { type ReactNode, useEffect, useLayoutEffect, useRef, useState } from "react";
import { Pressable, StyleSheet } from "react-native";
import { SafeAreaInsetsContext, useSafeAreaInsets } from "react-native-safe-area-context";
import { prefersReducedMotion } from "../device/reduced_motion";
import { useCardMargins } from "./card_margins";
import { clipStyle } from "./clip_style.web";
import { keepFocus } from "./keep_focus";
import { MotionView } from "./motion_view";
import type { Pose } from "./types/motion";
import { type ScreenStackProps, type StackScreen, TRANSITION_MS } from "./types/screen_stack";

const away: Record<StackScreen["animation"], Pose> = {
  none: {},
  fade: { opacity: 0 },
  slide: { opacity: 0, translateX: 48 },
  "slide-up": { opacity: 0, translateY: 64 },
};

type Layer = "hidden" | "beneath" | "top" | "leaving";

interface LayerViewProps {
  screen: StackScreen;
  layer: Layer;
  /** There is nothing to come from, so the screen stands there at once. */
  isFirst: boolean;
  isBelow: boolean;
  /** Only the lowest screen is ever told: whether cards lie over it. */
  isDimmed: boolean | undefined;
  onPressBeside: () => void;
  children: ReactNode;
}

function LayerView({ screen, layer, isFirst, isBelow, isDimmed, onPressBeside, children }: LayerViewProps) {
  const { animation, isModal, title } = screen;
  const windowInsets = useSafeAreaInsets();
  const cardMargins = useCardMargins();
  const margins = screen.isCard ? cardMargins : undefined;
  const container = useRef<HTMLDivElement>(null);
  const isTop = layer === "top";
  const semantics = isModal && title ? { role: "dialog", "aria-label": title } : { role: "main" };
  useLayoutEffect(() => {
    if (isTop && !container.current?.contains(document.activeElement)) {
      container.current?.focus({ preventScroll: true });
    }
  }, []);
  useLayoutEffect(() => {
    if (isTop) {
      // All that is selected on one screen would become all of the next.
      return () => getSelection()?.removeAllRanges();
    }
  }, [isTop]);
  return (
    <div
      ref={container}
      {...semantics}
      data-layer
      tabIndex={-1}
      inert={!isTop}
      aria-hidden={!isTop}
      style={{
        position: "absolute",
        inset: 0,
        display: "flex",
        zIndex: isBelow ? -1 : undefined,
        visibility: layer === "hidden" ? "hidden" : "visible",
      }}
    >
      {margins && (
        <Pressable
          {...keepFocus}
          style={StyleSheet.absoluteFill}
          onPress={onPressBeside}
          tabIndex={-1}
          aria-hidden
        />
      )}
      <MotionView
        style={[StyleSheet.absoluteFill, margins && [styles.card, margins]]}
        pose={layer === "leaving" ? away[animation] : {}}
        from={isFirst ? {} : away[animation]}
        duration={TRANSITION_MS}
      >
        <SafeAreaInsetsContext value={margins ? { ...margins, top: 0, bottom: 0 } : windowInsets}>
          {children}
        </SafeAreaInsetsContext>
      </MotionView>
      {cardMargins && isDimmed !== undefined && (
        <MotionView
          style={styles.veil}
          pose={isDimmed ? {} : { opacity: 0 }}
          duration={TRANSITION_MS}
          pointerEvents="none"
        />
      )}
    </div>
  );
}

interface Stage {
  screens: readonly StackScreen[];
  /** Closed, but still on their way out. */
  leaving: readonly StackScreen[];
  /** Place of the lowest screen that can be seen. */
  lowest: number;
  hasNewTop: boolean;
}

const lowestVisible = (screens: readonly StackScreen[]) =>
  Math.max(
    0,
    screens.findLastIndex(({ isOverlay }) => !isOverlay),
  );

const without = (screens: readonly StackScreen[], others: readonly StackScreen[]) =>
  screens.filter(({ id }) => !others.some((other) => other.id === id));

/** While something moves, what was visible before stays so beneath it. */
function nextStage(stage: Stage, screens: readonly StackScreen[]): Stage {
  const visible = stage.screens.slice(lowestVisible(stage.screens));
  return {
    screens,
    leaving: without(visible, screens).filter(
      ({ animation }) => animation !== "none" && !prefersReducedMotion(),
    ),
    lowest: Math.min(lowestVisible(stage.screens), lowestVisible(screens)),
    hasNewTop: without(screens.slice(-1), stage.screens).length > 0,
  };
}

const restingStage = (screens: readonly StackScreen[]): Stage => ({
  screens,
  leaving: [],
  lowest: lowestVisible(screens),
  hasNewTop: false,
});

/** A busy device begins to move late. On a hidden page nothing moves. */
async function lateMovements(stack: HTMLElement | null): Promise<void> {
  const animations = document.hidden ? [] : (stack?.getAnimations({ subtree: true }) ?? []);
  const movements = animations.filter((animation) => !(animation instanceof CSSAnimation));
  await Promise.allSettled(movements.map(({ finished }) => finished));
}

const idsOf = (screens: readonly StackScreen[]) => screens.map(({ id }) => id).join();

/**
 * Shows these screens on top of each other. A covered one keeps its size, and with it the places that its lists are
 * scrolled to.
 *
 * In the browser `@react-navigation/native-stack`, which Android uses, moves no screens and gives covered ones no size.
 * It would add 42 kB to the compressed script.
 */
export function ScreenStack({ screens, renderScreen, onPressBeside }: ScreenStackProps) {
  const [first] = useState(screens);
  const [stage, setStage] = useState(() => restingStage(screens));
  const stack = useRef<HTMLDivElement>(null);
  if (idsOf(stage.screens) !== idsOf(screens)) {
    setStage(nextStage(stage, screens));
  }
  useEffect(() => {
    let isCurrent = true;
    const timer = setTimeout(async () => {
      await lateMovements(stack.current);
      if (isCurrent) {
        setStage(({ screens }) => restingStage(screens));
      }
    }, TRANSITION_MS);
    return () => {
      isCurrent = false;
      clearTimeout(timer);
    };
  }, [idsOf(stage.screens)]);

  const lowest = useCardMargins() ? 0 : stage.lowest;
  const layerAt = (place: number): Layer => {
    if (place >= screens.length) {
      return stage.hasNewTop ? "beneath" : "leaving";
    }
    if (place === screens.length - 1) {
      return "top";
    }
    return place < lowest ? "hidden" : "beneath";
  };
  // One list, so that a screen stays mounted as it changes from open to leaving.
  return (
    <div ref={stack} style={{ position: "absolute", inset: 0, isolation: "isolate" }}>
      {[...screens, ...stage.leaving].map((screen, place) => (
        <LayerView
          key={screen.id}
          screen={screen}
          layer={layerAt(place)}
          isFirst={first.some(({ id }) => id === screen.id)}
          isBelow={place >= screens.length && stage.hasNewTop}
          isDimmed={place === 0 && !screen.isCard ? screens.some(({ isCard }) => isCard) : undefined}
          onPressBeside={onPressBeside}
        >
          {renderScreen(screen.id)}
        </LayerView>
      ))}
    </div>
  );
}

const styles = StyleSheet.create({
  card: { ...clipStyle, borderRadius: 12, boxShadow: "0 12px 32px rgba(0, 0, 0, 0.3)" },
  veil: { position: "absolute", inset: 0, backgroundColor: "rgba(0, 0, 0, 0.5)" },
});
