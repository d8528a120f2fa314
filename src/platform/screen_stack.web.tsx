/*
 * Draws a stack of screens in the browser, while the library's router keeps the navigation state.
 * WebStack turns the routes into scenes and compares their keys with those of the stage it holds;
 * when they differ, the next stage keeps closed scenes for their way out. A timer then brings the
 * stage to rest. SceneView draws one scene according to its layer and hands the focus over as the
 * top changes.
 */
import {
  createNavigatorFactory,
  type DefaultNavigatorOptions,
  type EventMapBase,
  type NavigationListBase,
  type ParamListBase,
  type StackNavigationState,
  StackRouter,
  type StackRouterOptions,
  type TypedNavigator,
  useNavigationBuilder,
} from "@react-navigation/native";
import { type ReactElement, useEffect, useLayoutEffect, useRef, useState } from "react";
import { StyleSheet } from "react-native";
import { MotionView } from "./motion_view";
import { prefersReducedMotion } from "./reduced_motion";
import type { Pose } from "./types/motion";
import { type StackScreen, TRANSITION_MS } from "./types/screen_stack";

/*
 * The library's own view for the web neither moves screens nor lays out covered ones. Here a covered screen keeps
 * its size, and with it the places that its lists are scrolled to.
 */

const away: Record<StackScreen["animation"], Pose> = {
  none: {},
  fade: { opacity: 0 },
  slide: { opacity: 0, translateX: 48 },
  "slide-up": { opacity: 0, translateY: 64 },
};

interface Scene extends StackScreen {
  key: string;
  /**
   * As rendered when the stage took the scene up. A leaving scene goes on showing this element
   * after its route is gone.
   */
  content: ReactElement;
}

type Layer = "hidden" | "beneath" | "top" | "leaving";

function SceneView({ scene, layer, isBelow }: { scene: Scene; layer: Layer; isBelow: boolean }) {
  const { animation, content, isModal, title } = scene;
  const container = useRef<HTMLDivElement>(null);
  const lastFocused = useRef<Element>(null);
  const isTop = layer === "top";
  const semantics = isModal && title ? { role: "dialog", "aria-label": title } : { role: "main" };
  useLayoutEffect(() => {
    const element = container.current;
    if (!isTop || !element) {
      return;
    }
    // Focus that is already inside the scene stays where it is.
    if (!element.contains(document.activeElement)) {
      // What had the focus may have been removed while the scene was covered. Then the container
      // takes it, which its tabIndex of -1 allows.
      const target = lastFocused.current?.isConnected ? lastFocused.current : element;
      if (target instanceof HTMLElement) {
        target.focus({ preventScroll: true });
      }
    }
    // Runs when the scene gives up the top place, and remembers the focused element for its
    // return.
    return () => {
      lastFocused.current = element.contains(document.activeElement) ? document.activeElement : null;
    };
  }, [isTop]);
  return (
    <div
      ref={container}
      {...semantics}
      tabIndex={-1}
      inert={!isTop}
      aria-hidden={!isTop}
      style={{
        position: "absolute",
        inset: 0,
        display: "flex",
        outline: "none",
        zIndex: isBelow ? -1 : undefined,
        visibility: layer === "hidden" ? "hidden" : "visible",
      }}
    >
      <MotionView
        style={StyleSheet.absoluteFill}
        pose={layer === "leaving" ? away[animation] : {}}
        from={away[animation]}
        duration={TRANSITION_MS}
      >
        {content}
      </MotionView>
    </div>
  );
}

interface Stage {
  scenes: Scene[];
  /** Closed, but still on their way out. */
  leaving: Scene[];
  /** Place of the lowest scene that can be seen. */
  lowest: number;
  /**
   * A scene that wasn't open before is now on top. Closed scenes then stay still beneath it
   * instead of moving out above.
   */
  hasNewTop: boolean;
}

/**
 * Everything from the last scene that is no overlay upwards can be seen. For page, page, overlay
 * this gives 1; with overlays alone findLastIndex gives -1, which becomes 0.
 */
const lowestVisible = (scenes: Scene[]) =>
  Math.max(
    0,
    scenes.findLastIndex(({ isOverlay }) => !isOverlay),
  );

const without = (scenes: Scene[], others: Scene[]) =>
  scenes.filter(({ key }) => !others.some((other) => other.key === key));

/** While something moves, what was visible before stays so beneath it. */
function nextStage(stage: Stage, scenes: Scene[]): Stage {
  // Taken from the open scenes only: one that was still leaving from an earlier change is dropped
  // at once.
  const visible = stage.scenes.slice(lowestVisible(stage.scenes));
  return {
    scenes,
    leaving: without(visible, scenes).filter(
      ({ animation }) => animation !== "none" && !prefersReducedMotion(),
    ),
    lowest: Math.min(lowestVisible(stage.scenes), lowestVisible(scenes)),
    hasNewTop: without(scenes.slice(-1), stage.scenes).length > 0,
  };
}

const restingStage = (scenes: Scene[]): Stage => ({
  scenes,
  leaving: [],
  lowest: lowestVisible(scenes),
  hasNewTop: false,
});

const keysOf = (scenes: Scene[]) => scenes.map(({ key }) => key).join();

function WebStack(
  props: DefaultNavigatorOptions<
    ParamListBase,
    undefined,
    StackNavigationState<ParamListBase>,
    StackScreen,
    EventMapBase,
    unknown
  >,
) {
  const { state, descriptors, render } = useNavigationBuilder<
    StackNavigationState<ParamListBase>,
    StackRouterOptions,
    Record<string, () => void>,
    StackScreen,
    EventMapBase
  >(StackRouter, props);
  const scenes = state.routes.flatMap(({ key }) => {
    const descriptor = descriptors[key];
    return descriptor ? [{ ...descriptor.options, key, content: descriptor.render() }] : [];
  });
  const [stage, setStage] = useState(() => restingStage(scenes));
  // Setting state during rendering makes React render again before it touches the page. The keys
  // are equal by then, so this doesn't repeat.
  if (keysOf(stage.scenes) !== keysOf(scenes)) {
    setStage(nextStage(stage, scenes));
  }
  // Waits for the transition, then drops the leaving scenes and hides the covered ones. Another
  // change of keys clears the timer and starts the wait anew.
  useEffect(() => {
    const timer = setTimeout(() => setStage(({ scenes }) => restingStage(scenes)), TRANSITION_MS);
    return () => clearTimeout(timer);
  }, [keysOf(stage.scenes)]);

  // Places count through the open scenes and then the leaving ones. Going back from a, b to a puts
  // a on top at 0 and b leaving at 1. Replacing b with c puts c on top at 1 and the old b beneath
  // it at 2, while a, at 0 and under a lowest of 1, stays hidden.
  const layerAt = (place: number): Layer => {
    if (place >= scenes.length) {
      return stage.hasNewTop ? "beneath" : "leaving";
    }
    if (place === scenes.length - 1) {
      return "top";
    }
    return place < stage.lowest ? "hidden" : "beneath";
  };
  // One list, so that a scene stays mounted as it changes from open to leaving.
  return render(
    <div style={{ position: "absolute", inset: 0, isolation: "isolate" }}>
      {[...scenes, ...stage.leaving].map((scene, place) => (
        <SceneView
          key={scene.key}
          scene={scene}
          layer={layerAt(place)}
          isBelow={place >= scenes.length && stage.hasNewTop}
        />
      ))}
    </div>,
  );
}

type Routes = { Screen: StackScreen };

export const Stack: TypedNavigator<
  {
    ParamList: Routes;
    NavigatorID: undefined;
    State: StackNavigationState<Routes>;
    ScreenOptions: StackScreen;
    EventMap: EventMapBase;
    NavigationList: NavigationListBase<Routes>;
    Navigator: typeof WebStack;
  },
  undefined
> = createNavigatorFactory(WebStack)();

/**
 * The stack here reads the app's own description of a screen, so nothing needs translating.
 */
export const stackOptions = (screen: StackScreen): StackScreen => screen;
