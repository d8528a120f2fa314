import type { View } from "./view";

const TRANSLUCENT = ["transparentModal", "formSheet"];

const isTranslucent = ({ props }: View) => TRANSLUCENT.includes(String(props.stackPresentation));

/**
 * The system holds only those screens that can be seen, and ends an app that adds one of them twice. When the library
 * does so stands in its `ScreenStack.kt`, below "attach screens that just became visible".
 */
export function createScreenStack(crash: (error: string) => void) {
  const added = new Set<number>();

  const add = ({ tag, props }: View) => {
    if (added.has(tag)) {
      crash(`IllegalStateException: Fragment already added: ${props.screenId}`);
    }
    added.add(tag);
  };

  return (screens: readonly View[]): void => {
    const seen = screens.slice(screens.findLastIndex((screen) => !isTranslucent(screen)));
    const [lowest] = seen;
    const isUncovered = lowest !== undefined && !added.has(lowest.tag);
    for (const tag of added) {
      if (!seen.some((screen) => screen.tag === tag)) {
        added.delete(tag);
      }
    }
    const missing = isUncovered ? seen : seen.slice(-1).filter(({ tag }) => !added.has(tag));
    missing.forEach(add);
  };
}
