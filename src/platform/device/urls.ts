import { Linking } from "react-native";

import { safeUrl } from "./safe_url";

export async function getLaunchUrl(): Promise<string | undefined> {
  return (await Linking.getInitialURL()) ?? undefined;
}

/** The system names the link at each start by itself. */
export function keepLaunchUrl(_url: string): void {}

export function addUrlListener(listener: (url: string) => void): () => void {
  const subscription = Linking.addEventListener("url", ({ url }) => listener(url));
  return () => subscription.remove();
}

/** The system asks the apps it has, whatever the schemes that messages may link to. */
export async function canOpen(url: string, _schemes: readonly string[]): Promise<boolean> {
  const address = safeUrl(url);
  return address !== undefined && Linking.canOpenURL(address.href);
}

export async function openUrl(url: string): Promise<void> {
  const address = safeUrl(url);
  if (!address) {
    throw new Error("This address cannot be opened");
  }
  await Linking.openURL(address.href);
}
