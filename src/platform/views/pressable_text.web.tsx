import { type KeyboardEvent, type MouseEvent, useRef } from "react";
import { type GestureResponderEvent, Text } from "react-native";
import { safeUrl } from "../device/safe_url";
import { readPressedKey } from "./pressed_key.web";
import type { PressableTextProps } from "./types/pressable_text";

const LONG_PRESS_MS = 500;
const BROWSER_SCHEMES = /^(?:https?|mailto|tel):$/;

interface Press {
  isTouch: boolean;
  isLong: boolean;
  /** What had the focus before the browser moved it to the text. */
  focused?: Element | null;
  timer?: ReturnType<typeof setTimeout>;
}

function getLinkProps(href: string): object | undefined {
  const url = safeUrl(href);
  return url && BROWSER_SCHEMES.test(url.protocol)
    ? { href: url.href, hrefAttrs: { rel: "noopener noreferrer", target: "blank" } }
    : undefined;
}

/** A link that flows with the text around it. */
export function PressableText({
  onPress,
  onLongPress,
  href = "",
  keepsFocus = false,
  ...props
}: PressableTextProps) {
  const press = useRef<Press>({ isTouch: false, isLong: false });
  const linkProps = getLinkProps(href);

  const begin = ({ nativeEvent }: GestureResponderEvent) => {
    const hold = () => {
      press.current.isLong = true;
      onLongPress?.();
    };
    const isTouch = "type" in nativeEvent && nativeEvent.type === "touchstart";
    const timer = setTimeout(hold, LONG_PRESS_MS);
    press.current = { isTouch, isLong: false, focused: document.activeElement, timer };
  };
  const end = () => clearTimeout(press.current.timer);

  const elementProps = {
    ...linkProps,
    tabIndex: 0,
    onStartShouldSetResponder: () => true,
    onResponderGrant: begin,
    onResponderRelease: end,
    onResponderTerminate: end,
    // The browser may ask for its menu a moment before we show ours.
    onResponderTerminationRequest: ({ nativeEvent }: GestureResponderEvent) =>
      !("type" in nativeEvent && nativeEvent.type === "contextmenu" && press.current.isTouch && onLongPress),
    onClick(event: MouseEvent) {
      event.stopPropagation();
      // With these keys the browser opens the address elsewhere.
      if (linkProps && (event.ctrlKey || event.metaKey || event.shiftKey)) {
        return;
      }
      event.preventDefault();
      if (!press.current.isLong) {
        onPress();
      }
      const { focused } = press.current;
      if (keepsFocus && focused instanceof HTMLTextAreaElement) {
        focused.focus({ preventScroll: true });
      }
    },
    onContextMenu(event: MouseEvent) {
      // A finger that rests on a link asks for our menu, not for the browser's.
      if (press.current.isTouch && onLongPress) {
        event.preventDefault();
      }
    },
    onKeyDown(event: KeyboardEvent) {
      if (readPressedKey(event.nativeEvent) !== "Enter") {
        return;
      }
      event.stopPropagation();
      press.current.isLong = false;
      // An element with an address gets a click from the browser.
      if (!linkProps) {
        onPress();
      }
    },
  };
  return <Text {...props} {...(elementProps as object)} role="link" />;
}
