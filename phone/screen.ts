import { isDeepStrictEqual } from "node:util";
import { runInNewContext } from "node:vm";
import { type Frame, layOut } from "./layout";
import { createScreenStack } from "./screen_stack";
import { nameOf, reach, TAKES_TOUCHES, type View } from "./view";

type EventHandler = (handle: unknown, type: string, event: object) => void;
/** In the system's flags. */
interface WantedKeyboard {
  flags: number;
  /** How often it was asked for something else, and began anew. */
  changes: number;
}

type Measured = (x: number, y: number, width: number, height: number, pageX: number, pageY: number) => void;

/** What a web view shows. */
export interface WebPage {
  url: string;
  text: string;
}

const NOWHERE: Frame = { x: 0, y: 0, width: 0, height: 0 };

const withChildren = (view: View): View[] => [view, ...view.children.flatMap(withChildren)];

/** Which flags the toolkit takes back when a field changes one of these, and which it then sets. */
const KEYBOARD_FLAGS: readonly [name: string, taken: number, set: (value: unknown) => number][] = [
  ["keyboardType", 0xf, (type) => (type === "email-address" ? 0x21 : 0x1)],
  ["autoCorrect", 0x88000, (isOn) => (typeof isOn !== "boolean" ? 0 : isOn ? 0x8000 : 0x80000)],
];

/** From the outermost view that holds this one to itself. */
function wayTo(views: readonly View[], tag: number): View[] {
  for (const view of views) {
    const way = wayTo(view.children, tag);
    if (view.tag === tag || way.length > 0) {
      return [view, ...way];
    }
  }
  return [];
}

/** The system's side of the views: takes what the app draws, and tells it what happens there. */
export function createScreen(isMirrored: boolean, crash: (error: string) => void) {
  const size = { width: 390, height: 844 };
  let drawn: readonly View[] = [];
  let frames: Map<number, Frame> | undefined;
  /** How far each list is scrolled. */
  const scrolled = new Map<number, number>();
  /** By list, where its first view began; if that moves, the system moves the list along. */
  const beginnings = new Map<number, number>();
  /** What each view has heard of its place. */
  const told = new Map<number, Frame>();
  const fields = new Map<number, View["props"]>();
  const keyboards = new Map<number, WantedKeyboard>();
  let handle: EventHandler = () => {};
  const followStack = createScreenStack(crash);
  let keystrokes = 0;
  let page: WebPage = { url: "about:blank", text: "" };

  const tell = (view: View, type: string, event: object) =>
    handle(view.handle, type, { target: view.tag, ...event });

  function frameOf({ tag }: View): Frame {
    frames ??= layOut(drawn, size, isMirrored);
    return frames.get(tag) ?? NOWHERE;
  }

  /** Within the window, where a frame is within the view around it. */
  function placeOf(view: View): Frame {
    const way = wayTo(drawn, view.tag);
    const frames = way.map(frameOf);
    const sum = (side: "x" | "y") => frames.reduce((total, frame) => total + frame[side], 0);
    const above = way.slice(0, -1).reduce((total, { tag }) => total + (scrolled.get(tag) ?? 0), 0);
    return { ...frameOf(view), x: sum("x"), y: sum("y") - above };
  }

  /** Whether a view of the system's own lies over it and takes all touches. */
  const isCovered = (view: View): boolean =>
    wayTo(drawn, view.tag).some(({ children }, index, way) =>
      children.some((each) => each.props.nativeID === TAKES_TOUCHES && each !== way[index + 1]),
    );

  function tellLayout(): void {
    for (const view of drawn.flatMap(withChildren)) {
      const layout = frameOf(view);
      if (view.props.onLayout && !isDeepStrictEqual(layout, told.get(view.tag))) {
        told.set(view.tag, layout);
        tell(view, "topLayout", { layout });
      }
      const [first] = view.children[0]?.children ?? [];
      if (view.props.maintainVisibleContentPosition && first) {
        const { y } = frameOf(first);
        const way = y - (beginnings.get(view.tag) ?? y);
        beginnings.set(view.tag, y);
        if (way !== 0) {
          scroll(view, (scrolled.get(view.tag) ?? 0) + way);
        }
      }
    }
  }

  function askForKeyboard({ tag, props }: View): void {
    const last = fields.get(tag) ?? {};
    const { flags, changes } = keyboards.get(tag) ?? { flags: 0x1, changes: 0 };
    const wanted = KEYBOARD_FLAGS.reduce(
      (sum, [name, taken, set]) => (props[name] === last[name] ? sum : (sum & ~taken) | set(props[name])),
      flags,
    );
    fields.set(tag, props);
    keyboards.set(tag, { flags: wanted, changes: changes + Number(wanted !== flags) });
  }

  function draw(_root: number, views: readonly View[]): void {
    drawn = views;
    frames = undefined;
    drawn
      .flatMap(withChildren)
      .filter(({ kind }) => kind === "AndroidTextInput")
      .forEach(askForKeyboard);
    followStack(drawn.flatMap(withChildren).find(({ kind }) => kind === "RNSScreenStack")?.children ?? []);
    setImmediate(tellLayout);
  }

  function scroll(view: View, wanted: number): void {
    const { width, height } = frameOf(view);
    const [content] = view.children;
    const contentSize = { width, height: content ? frameOf(content).height : 0 };
    const y = Math.max(0, Math.min(wanted, contentSize.height - height));
    scrolled.set(view.tag, y);
    const event = { contentOffset: { x: 0, y }, contentSize, layoutMeasurement: { width, height } };
    setImmediate(() => tell(view, "topScroll", event));
  }

  /** What the toolkit calls, by the names that it uses. */
  const manager = {
    createNode: (
      tag: number,
      kind: string,
      _root: number,
      props: View["props"] | null,
      handle: unknown,
    ): View => ({
      tag,
      kind,
      props: props ?? {},
      children: [],
      handle,
    }),
    cloneNodeWithNewChildren: (view: View): View => ({ ...view, children: [] }),
    cloneNodeWithNewProps: (view: View, changed: View["props"]): View => ({
      ...view,
      props: { ...view.props, ...changed },
    }),
    cloneNodeWithNewChildrenAndProps: (view: View, changed: View["props"]): View => ({
      ...view,
      children: [],
      props: { ...view.props, ...changed },
    }),
    createChildSet: (): View[] => [],
    appendChild(view: View, child: View): View {
      view.children = [...view.children, child];
      return view;
    },
    appendChildToSet: (views: View[], child: View) => void views.push(child),
    completeRoot: draw,
    registerEventHandler(next: EventHandler) {
      handle = next;
    },
    dispatchCommand(view: View, command: string, [first, y]: unknown[]) {
      if (command.startsWith("scrollTo")) {
        scroll(view, command === "scrollTo" ? Number(y) : Number.POSITIVE_INFINITY);
      } else if (command === "injectJavaScript") {
        const { url, text } = page;
        const postMessage = (data: string) => tell(view, "topMessage", { url, data });
        runInNewContext(String(first), {
          document: { body: { textContent: text } },
          ReactNativeWebView: { postMessage },
        });
      }
    },
    measure(view: View, answer: Measured) {
      const { x, y, width, height } = frameOf(view);
      const place = placeOf(view);
      answer(x, y, width, height, place.x, place.y);
    },
    measureInWindow(view: View, answer: (x: number, y: number, width: number, height: number) => void) {
      const { x, y, width, height } = placeOf(view);
      answer(x, y, width, height);
    },
    configureNextLayoutAnimation() {},
    sendAccessibilityEvent() {},
    setIsJSResponder() {},
    setNativeProps() {},
    unstable_DefaultEventPriority: 32,
    unstable_getCurrentEventPriority: () => 32,
  };

  return {
    size,
    manager,
    placeOf,
    keyboardOf: ({ tag }: View) => keyboards.get(tag),

    /** A sheet is the system's own, which closes it at the app's wish. */
    closeSheet(tag: number): void {
      const sheet = drawn.flatMap(withChildren).find((view) => view.tag === tag);
      if (sheet) {
        tell(sheet, "topDidDismiss", {});
      }
    },

    /** From back to front; a dialog keeps a person from everything behind it. */
    inSight(): View[] {
      const views = drawn.flatMap(reach);
      const dialog = views.findLast(({ kind }) => kind === "RCTModalHostView");
      return dialog ? reach(dialog) : views;
    },

    /** A dialog hears of the back key instead of the app. Tells whether there is one. */
    closeDialog(): boolean {
      const dialog = drawn.flatMap(reach).findLast(({ kind }) => kind === "RCTModalHostView");
      if (dialog) {
        tell(dialog, "topRequestClose", {});
      }
      return dialog !== undefined;
    },

    /** Puts a finger down, and gives back what lifts it, after a way to the side if there is one. */
    touch(view: View): (distance?: number) => void {
      if (isCovered(view)) {
        throw new Error(`No finger reaches ${nameOf(view)}.`);
      }
      const { x, y } = frameOf(view);
      const say = (type: string, distance = 0) => {
        const place = { pageX: x + distance, pageY: y, timestamp: performance.now() };
        const finger = { identifier: 0, target: view.tag, ...place };
        const touches = type === "topTouchEnd" ? [] : [finger];
        tell(view, type, { ...finger, touches, changedTouches: [finger] });
      };
      say("topTouchStart");
      return (distance) => {
        if (distance) {
          say("topTouchMove", distance / 2);
          say("topTouchMove", distance);
        }
        say("topTouchEnd", distance);
      };
    },

    /**
     * Moves the list around a view on by so many pixels. Of one within the other the outer one takes the finger, if there is
     * more in it than fits, unless the inner one asks for a share.
     */
    scrollAround({ tag }: View, way: number): void {
      const lists = wayTo(drawn, tag)
        .filter(({ kind }) => kind === "RCTScrollView")
        .filter((list) => list.children.some((content) => frameOf(content).height > frameOf(list).height));
      const list = lists.findLast(({ props }) => props.nestedScrollEnabled) ?? lists[0];
      if (list) {
        scroll(list, (scrolled.get(list.tag) ?? 0) + way);
      }
    },

    /** The page tells of itself, too, as it would to any app. */
    showPage(view: View, shown: WebPage): void {
      page = shown;
      tell(view, "topLoadingFinish", { url: page.url, loading: false });
      tell(view, "topMessage", { url: page.url, data: "ready" });
    },

    type(view: View, text: string): void {
      keystrokes += 1;
      tell(view, "topFocus", {});
      tell(view, "topChange", { text, eventCount: keystrokes });
    },
  };
}

export type Screen = ReturnType<typeof createScreen>;
