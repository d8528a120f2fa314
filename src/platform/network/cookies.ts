/*
 * Reading and clearing take two different native modules. What the store reads for an origin is
 * one text, which parseCookies splits into a map from name to value.
 */
import { requireNativeModule } from "expo";
import { type TurboModule, TurboModuleRegistry } from "react-native";
import { parseCookies } from "./cookie_text";

interface NetworkingModule extends TurboModule {
  clearCookies(done: (cleared: boolean) => void): void;
}

/** `CookieStore.kt` */
const store = requireNativeModule<{ read(url: string): string }>("CookieStore");

export const getCookies = async (origin: string): Promise<Map<string, string>> =>
  parseCookies(store.read(origin));

export async function clearCookies(): Promise<void> {
  const networking = TurboModuleRegistry.get<NetworkingModule>("Networking");
  // `get` gives null where no such module is registered; clearing then ends quietly. Otherwise the
  // promise waits for the native callback, whose answer isn't passed on.
  if (networking) {
    await new Promise<boolean>((resolve) => networking.clearCookies(resolve));
  }
}
