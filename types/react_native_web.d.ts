declare module "react-native-web" {
  import type { ReactElement } from "react";

  /** Makes an element of the page that understands the toolkit's styles. */
  export function unstable_createElement(tag: string, props: object): ReactElement;
}
