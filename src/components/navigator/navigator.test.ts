/*
 * Checks which screens are left, and in what order, after opening and closing them, mostly by
 * their titles from the lowest to the uppermost. The navigator changes its list at once and its
 * promises only wait for the transition, so most tests look at the result without awaiting.
 */
import { beforeEach, expect, test } from "vitest";
import { closeScreensAbove } from "@/components/navigator/close_screens_above";
import {
  callsOfScreen,
  listenToScreen,
  Navigator,
  openScreens,
  pressBarButton,
} from "@/components/navigator/navigator";

const titles = () => openScreens.get().map(({ title }) => title);

/** The calls of the screen with this title. */
function on(title: string) {
  // The id is looked up once, so calls that are kept stay bound to that screen after it has gone.
  // A title that is not open gives calls that do nothing.
  const screen = openScreens.get().find((open) => open.title === title);
  return callsOfScreen(screen?.id ?? "");
}

const about = (title: string) => ({ screen: "About", title }) as const;

// The reset clears whatever the test before left open. Then "root" and "pushed" lie on stack 0,
// "modal" and "in modal" on stack 1, and "overlay" on stack 2.
beforeEach(() => {
  void Navigator.resetTo(about("root"));
  on("root").push(about("pushed"));
  Navigator.showModal(about("modal"));
  on("modal").push(about("in modal"));
  Navigator.showModal({ ...about("overlay"), overlay: true });
});

// Each row gives the call and the titles that must remain. For "root", `pop` starts cutting at
// index 1 of stack 0, so "pushed" goes and "root" stays.
test.each([
  [
    "a push goes to the stack of its screen",
    () => on("pushed").push(about("new")),
    "root pushed new modal in modal overlay",
  ],
  ["a screen takes along what was pushed on it", () => on("modal").pop(), "root pushed overlay"],
  ["the app's first screen stays", () => on("root").pop(), "root modal in modal overlay"],
  ["a screen closes no modal but its own", () => on("in modal").dismissModal(), "root pushed overlay"],
  ["the app's own stack is no modal", () => on("root").dismissModal(), "root pushed modal in modal overlay"],
  ["for everybody else the uppermost one goes", () => Navigator.dismissModal(), "root pushed modal in modal"],
  ["only the app's own stack is left", () => Navigator.dismissAllModals(), "root pushed"],
  ["each stack has a root of its own", () => on("in modal").popToRoot(), "root pushed modal overlay"],
])("%s", (_, act, left) => {
  void act();
  expect(titles().join(" ")).toBe(left);
});

test("a screen that has gone can close nothing any more", () => {
  // The first call closes the overlay. The later ones find no screen with its id and must not fall
  // back on the modal beneath.
  const late = on("overlay");
  void late.dismissModal();
  void late.dismissModal();
  void late.pop();
  late.push(about("new"));
  expect(titles()).toEqual(["root", "pushed", "modal", "in modal"]);
});

test("an overlay does not cover the screen that shows through it", () => {
  const heard: string[] = [];
  // Index 3 is "in modal", the uppermost screen that fills the window.
  const covered = openScreens.get()[3]?.id ?? "";
  listenToScreen(covered, {
    willDisappear: () => heard.push("goes"),
    willAppear: () => heard.push("comes"),
  });
  void Navigator.dismissModal();
  Navigator.showModal({ ...about("overlay"), overlay: true });
  expect(heard).toEqual([]);
  // Without `overlay` the new modal fills the window, so the screen beneath stops being visible
  // and hears of it.
  Navigator.showModal(about("another"));
  void Navigator.dismissModal();
  expect(heard).toEqual(["goes", "comes"]);
});

test("nothing passes by a screen that stays on top", () => {
  Navigator.showModal({ ...about("gate"), staysOnTop: true });
  // The gate's stack number is infinite, so a later modal is inserted beneath it.
  Navigator.showModal(about("late"));
  on("late").push(about("later"));
  expect(titles().slice(-3)).toEqual(["late", "later", "gate"]);
  // In turn these three take "late" with "later", then "modal", "in modal" and "overlay", then
  // "pushed".
  void Navigator.dismissModal();
  void Navigator.dismissAllModals();
  void Navigator.popToRoot();
  expect(titles()).toEqual(["root", "gate"]);
  // The gate's own calls find it by id, so this one does close it.
  void on("gate").pop();
  expect(titles()).toEqual(["root"]);
});

test("a screen with unsaved work outlives the other modals", () => {
  // Index 2 is "modal". Unsaved work protects that one screen, not its stack, so "in modal" still
  // goes.
  const editor = openScreens.get()[2]?.id ?? "";
  listenToScreen(editor, { hasUnsavedWork: () => true });
  void Navigator.dismissAllModals();
  expect(titles()).toEqual(["root", "pushed", "modal"]);
});

test("what is opened right after a press beside the screens stays", async () => {
  // Not awaited yet: the old screens have left the list by now, but the promise still waits for
  // their transition. What opens in between must survive the end of that wait.
  const closing = closeScreensAbove();
  Navigator.showModal(about("new"));
  on("new").push(about("in new"));
  await closing;
  expect(titles()).toEqual(["root", "new", "in new"]);
});

test("a screen can be left before its content is there to hear of it", () => {
  const close = { id: "close" };
  const send = { id: "send" };
  Navigator.showModal({ ...about("loading"), navigatorButtons: { left: close, right: send } });
  const loading = openScreens.get().at(-1)?.id ?? "";
  // Nobody listens yet, and only the left button closes a screen in that state.
  pressBarButton(loading, send.id);
  expect(titles().at(-1)).toBe("loading");
  // Even an empty set of events counts as content that has arrived, so the left button is now the
  // content's business and no longer closes by itself.
  const stopListening = listenToScreen(loading, {});
  pressBarButton(loading, close.id);
  expect(titles().at(-1)).toBe("loading");
  // With the last listener gone the screen counts as still loading again, and the left button
  // closes it.
  stopListening();
  pressBarButton(loading, close.id);
  expect(titles().at(-1)).toBe("overlay");
});
