import type { ReactElement } from "react";
import type { PassProps, ScreenName, ScreenProps } from "@/components/navigator/screen_props";
import type { Icon } from "@/components/vector_icon/glyphs";
import type { ShownText } from "@/i18n/message";
import { runInteraction } from "@/platform/views/interactions";
import { type StackScreen, TRANSITION_MS } from "@/platform/views/types/screen_stack";
import { createLiveValue } from "@/utils/live_value";
import { takeStep } from "@/utils/steps";

/*
 * Opening and closing screens.
 *
 * Inside a screen, or anything drawn in one, take the screen's own calls:
 *
 *   const screen = useScreen();
 *   screen.push({ screen: "Thread", title: "Thread", passProps: { channelId, rootId } });
 *   screen.setButtons({ right: { id: "save", title: "Save", disabled: true } });
 *   screen.pop();             // this screen and all that lies on it; the first screen of a modal takes the modal along
 *   screen.dismissModal();    // the modal that this screen belongs to, however many screens it holds
 *   useScreenEvents({ barButtons: { save }, willDisappear: keepDraft, backPress: closeCard });
 *   useBackKey(() => isOpen && close());
 *
 * The rest belongs to everyone: `Navigator.showModal`, `dismissAllModals`, `resetTo`, `showInAppNotification`.
 * Outside a screen the calls above exist on `Navigator` too; they then mean the uppermost screen.
 *
 * - `passProps` reach the screen as its props, untouched: functions and elements may travel in them.
 * - Every call that closes something returns a promise of the moment when it has gone.
 * - Calls of a screen that has gone do nothing, so a late answer can't close somebody else's screen.
 * - A bar follows the theme by itself and has a back arrow unless it has a left button.
 * - A screen leaves the way it came. `overlay` shows a screen over the one beneath, without bar or movement.
 * - `staysOnTop` is for a modal that nobody may pass by: later ones open beneath it, and only its own calls close it.
 * - Covered screens stay mounted. "willDisappear" comes before a screen is covered or closed, whatever the reason.
 */

/** "none" also for what the screen animates itself. */
type AnimationType = StackScreen["animation"];

export interface BarButton {
  id: string;
  title?: ShownText;
  /** Shown in place of the title; without a title it is announced as "Close". */
  icon?: Icon | ReactElement;
  disabled?: boolean;
}

interface BarButtons {
  left?: BarButton;
  right?: BarButton;
}

/** Colours default to the theme's. */
export interface ScreenStyle {
  barHidden?: boolean;
  barBackgroundColor?: string;
  barTextColor?: string;
  barButtonColor?: string;
  screenBackgroundColor?: string;
}

interface CommonOptions {
  title?: ShownText;
  animationType?: AnimationType;
  navigatorStyle?: ScreenStyle;
  navigatorButtons?: BarButtons;
  overlay?: boolean;
}

/** A screen's name decides on its `passProps`. */
export type ScreenOptions = {
  [Name in ScreenName]: { screen: Name } & PassProps<Name> & CommonOptions;
}[ScreenName];

export interface OpenScreen {
  id: string;
  name: ScreenName;
  /** 0 for the app's own stack; every modal has the next number, unless it stays on top. */
  stack: number;
  title: ShownText;
  props: object;
  animationType: AnimationType;
  style: ScreenStyle;
  buttons: BarButtons;
  overlay: boolean;
}

export interface ScreenEvents {
  willAppear?(): void;
  willDisappear?(): void;
  /** Only for a screen that was covered: one that was closed has gone by then. */
  didDisappear?(): void;
  /** Takes the back key and the bar's back arrow from the navigator, which else closes the screen. */
  backPress?(): void;
  /** Whether there is something to lose, so that only the user closes the screen, and no other part of the app. */
  hasUnsavedWork?(): boolean;
  barButtons?: Readonly<Record<string, () => void>>;
}

export interface ScreenCalls {
  push(options: ScreenOptions): void;
  pop(): Promise<void>;
  popToRoot(): Promise<void>;
  dismissModal(): Promise<void>;
  setTitle(title: ShownText): void;
  /** Sides that aren't named keep their button. */
  setButtons(buttons: BarButtons): void;
  setStyle(style: ScreenStyle): void;
}

interface InAppNotification {
  screen: "Notification";
  passProps: ScreenProps["Notification"];
  /** How long it stays unless it is tapped or swiped away. */
  seconds?: number;
  /** Leaves the screen's bar free, for what stays long. */
  isBelowBar?: boolean;
}

/** From the lowest to the uppermost. */
export const openScreens = createLiveValue<readonly OpenScreen[]>([]);
export const inAppNotification = createLiveValue<InAppNotification | undefined>(undefined);

type Screens = readonly OpenScreen[];

const STAYS_ON_TOP = Number.POSITIVE_INFINITY;

const listeners = new Map<string, Set<ScreenEvents>>();

export function listenToScreen(id: string, events: ScreenEvents): () => void {
  const heard = listeners.get(id) ?? new Set();
  listeners.set(id, heard.add(events));
  return () => {
    heard.delete(events);
    if (heard.size === 0) {
      listeners.delete(id);
    }
  };
}

const listenersOf = (id: string): ScreenEvents[] => [...(listeners.get(id) ?? [])];

export function tellScreen(id: string, event: "willAppear" | "willDisappear" | "didDisappear"): void {
  for (const events of listenersOf(id)) {
    events[event]?.();
  }
}

export function pressBarButton(screenId: string, buttonId: string): void {
  const heard = listenersOf(screenId);
  const { left } = openScreens.get().find(({ id }) => id === screenId)?.buttons ?? {};
  if (heard.length === 0 && left?.id === buttonId) {
    // The content is still on its way. Whoever doesn't want to wait for it can leave.
    void callsOfScreen(screenId).pop();
  }
  for (const { barButtons } of heard) {
    if (barButtons && Object.hasOwn(barButtons, buttonId)) {
      barButtons[buttonId]?.();
    }
  }
}

/** The uppermost of the screens that anybody may close. */
const topScreen = (screens = openScreens.get()): OpenScreen | undefined =>
  screens.findLast(({ stack }) => stack !== STAYS_ON_TOP);

export const isOnTop = (id: string): boolean => openScreens.get().at(-1)?.id === id;

/** The uppermost screen that fills the window, and the overlays on it. */
const visible = (screens: Screens): Screens =>
  screens.slice(
    Math.max(
      0,
      screens.findLastIndex(({ overlay }) => !overlay),
    ),
  );

const without = (screens: Screens, others: Screens): Screens =>
  screens.filter(({ id }) => !others.some((other) => other.id === id));

/** What the user opens and closes. */
function change(toNext: (screens: Screens) => Screens): Promise<void> {
  const open = openScreens.get();
  const next = toNext(open);
  if (without(next, open).length > 0 || without(open, next).length > 0) {
    takeStep();
  }
  return show(toNext);
}

/** `toNext` is asked again after "willDisappear", whose listeners may have opened or closed something themselves. */
function show(toNext: (screens: Screens) => Screens): Promise<void> {
  const open = openScreens.get();
  const before = visible(open);
  const after = visible(toNext(open));
  const leaving = without(before, after);
  for (const { id } of leaving) {
    tellScreen(id, "willDisappear");
  }
  openScreens.set(toNext(openScreens.get()));
  for (const { id } of without(after, before)) {
    tellScreen(id, "willAppear");
  }
  const moving = without(after, open).at(-1) ?? leaving.at(-1);
  const isStill = !moving || moving.animationType === "none";
  return runInteraction(isStill ? 0 : TRANSITION_MS).then(() => {
    const covered = without(openScreens.get(), visible(openScreens.get()));
    for (const { id } of leaving) {
      if (covered.some((screen) => screen.id === id)) {
        tellScreen(id, "didDisappear");
      }
    }
  });
}

let opened = 0;

function open(options: ScreenOptions, stack: number, animationType: AnimationType): OpenScreen {
  opened += 1;
  const {
    screen,
    title = "",
    passProps = {},
    navigatorStyle,
    navigatorButtons = {},
    overlay = false,
  } = options;
  return {
    id: `${screen}-${opened}`,
    name: screen,
    stack,
    title,
    props: passProps,
    animationType: options.animationType ?? (overlay ? "none" : animationType),
    style: overlay
      ? { barHidden: true, screenBackgroundColor: "transparent", ...navigatorStyle }
      : (navigatorStyle ?? {}),
    buttons: navigatorButtons,
    overlay,
  };
}

/** On top of its own stack, whatever lies above that. */
const withScreen = (screens: Screens, opened: OpenScreen): Screens =>
  screens.toSpliced(screens.findLastIndex(({ stack }) => stack <= opened.stack) + 1, 0, opened);

const stackOf = (screens: Screens, { stack }: OpenScreen): Screens =>
  screens.filter((screen) => screen.stack === stack);

/** The calls of the screen that `find` gives at the time of the call. */
function callsOf(find: () => OpenScreen | undefined): ScreenCalls {
  const close = async (choose: (screens: Screens, own: OpenScreen) => Screens) => {
    const own = find();
    if (own) {
      const closing = choose(openScreens.get(), own);
      await change((screens) => without(screens, closing));
    }
  };
  const update = (changes: (own: OpenScreen) => Partial<OpenScreen>) => {
    const own = find();
    if (own) {
      openScreens.set(
        openScreens.get().map((screen) => (screen === own ? { ...screen, ...changes(own) } : screen)),
      );
    }
  };
  return {
    push(options) {
      const own = find();
      if (own) {
        const pushed = open(options, own.stack, "slide");
        void change((screens) => withScreen(screens, pushed));
      }
    },
    pop: () =>
      close((screens, own) => {
        const stack = stackOf(screens, own);
        const lowest = own.stack === 0 ? 1 : 0;
        return stack.slice(Math.max(stack.indexOf(own), lowest));
      }),
    popToRoot: () => close((screens, own) => stackOf(screens, own).slice(1)),
    dismissModal: () => close((screens, own) => (own.stack > 0 ? stackOf(screens, own) : [])),
    setTitle: (title) => update(() => ({ title })),
    setButtons: (buttons) => update((own) => ({ buttons: { ...own.buttons, ...buttons } })),
    setStyle: (style) => update((own) => ({ style: { ...own.style, ...style } })),
  };
}

export const callsOfScreen = (id: string): ScreenCalls =>
  callsOf(() => openScreens.get().find((screen) => screen.id === id));

/** Whether the screen lies on the app's lowest one, with nothing that fills the window in between. */
export function isOverLowest(id: string): boolean {
  const screens = openScreens.get();
  return screens
    .slice(1, screens.findIndex((screen) => screen.id === id) + 1)
    .every(({ overlay }) => overlay);
}

/** Whether somebody has written something there that is kept nowhere else. */
export const hasUnsavedWork = ({ id }: OpenScreen): boolean =>
  listenersOf(id).some((events) => events.hasUnsavedWork?.());

/** Whether there is something to go back to: all but the lowest screen of the app can be closed. */
export const canClose = ({ id }: OpenScreen): boolean => openScreens.get()[0]?.id !== id;

/** What the back key does; false when nothing is left to close. */
export function goBack(): boolean {
  const top = openScreens.get().at(-1);
  if (!top) {
    return false;
  }
  const ownHandler = listenersOf(top.id).findLast(({ backPress }) => backPress);
  if (ownHandler) {
    ownHandler.backPress?.();
    return true;
  }
  void callsOfScreen(top.id).pop();
  return canClose(top);
}

let hideNotification: ReturnType<typeof setTimeout> | undefined;

export const Navigator = {
  ...callsOf(topScreen),

  /** Puts one screen in the place of everything that is open, modals too. */
  resetTo(options: ScreenOptions): Promise<void> {
    const root = open(options, 0, "fade");
    return show(() => [root]);
  },

  showModal(options: ScreenOptions & { staysOnTop?: boolean }): void {
    const stack = options.staysOnTop ? STAYS_ON_TOP : (topScreen()?.stack ?? 0) + 1;
    const modal = open(options, stack, "slide-up");
    const add = options.staysOnTop ? show : change;
    void add((screens) => withScreen(screens, modal));
  },

  dismissAllModals: (): Promise<void> =>
    change((screens) =>
      screens.filter(
        (screen) => screen.stack === 0 || screen.stack === STAYS_ON_TOP || hasUnsavedWork(screen),
      ),
    ),

  showInAppNotification(notification: InAppNotification): void {
    clearTimeout(hideNotification);
    inAppNotification.set(notification);
    hideNotification = setTimeout(Navigator.dismissInAppNotification, (notification.seconds ?? 5) * 1000);
  },

  dismissInAppNotification(): void {
    clearTimeout(hideNotification);
    inAppNotification.set(undefined);
  },
};
