import { type ComponentType, lazy } from "react";
import { Loading } from "@/components/loading";
import type { ScreenName, Screens } from "@/components/navigator/screen_props";
import { Channel } from "@/screens/channel/channel";
import { Login } from "@/screens/login/login";
import { LoginOptions } from "@/screens/login_options/login_options";
import { SelectServer } from "@/screens/select_server/select_server";
import { withAppEvents } from "@/shell/screen_root";
import { fetchScript } from "@/utils/fetch_script";

/** The screens that the app can start with; all others are in `later_screens.ts`. */
const firstScreens = {
  Channel: () => withAppEvents(Channel),
  Login: () => Login,
  LoginOptions: () => LoginOptions,
  Root: () => Loading,
  SelectServer: () => SelectServer,
} satisfies Screens;

type FirstScreen = keyof typeof firstScreens;
type LaterScreens = Required<Omit<Screens, FirstScreen>>;

const isFirstScreen = (name: ScreenName): name is FirstScreen => Object.hasOwn(firstScreens, name);

let laterScreens: LaterScreens | undefined;
let fetching: Promise<LaterScreens> | undefined;

/** Has the script of the later screens fetched, unless it is there already. */
export async function loadLaterScreens(): Promise<LaterScreens> {
  fetching ??= fetchScript(() => import("@/shell/later_screens")).then((script) => script.laterScreens);
  laterScreens = await fetching;
  return laterScreens;
}

function findScreen(name: ScreenName) {
  if (isFirstScreen(name)) {
    return firstScreens[name]();
  }
  return (
    laterScreens?.[name]() ??
    lazy(async () => ({ default: (await loadLaterScreens())[name]() as ComponentType<object> }))
  );
}

const components = new Map<ScreenName, ComponentType<object>>();

export function getScreenComponent(name: ScreenName): ComponentType<object> {
  // What a screen is told was checked where it was opened.
  const component = components.get(name) ?? (findScreen(name) as ComponentType<object>);
  components.set(name, component);
  return component;
}
