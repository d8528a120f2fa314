import type { SyntheticEvent } from "react";
import { unstable_createElement } from "react-native-web";
import { addConnectivityListener } from "@/platform/network/connectivity";
import { spreadPause } from "@/platform/network/retry_pause";
import type { PictureProps } from "./types/picture";

const RETRY_MS = 3000;

/** Those that have been asked for a second time since there was a network. */
const askedTwice = new WeakSet<HTMLImageElement>();

/**
 * Leaves the place of a picture that can't be loaded empty, where the browser would draw a sign of its own. One that found
 * no network is asked for again once there is one, which the browser doesn't do by itself, and once more a little later:
 * the failure may be known only when the network is back.
 */
function hideUntilLoaded({ currentTarget: image }: SyntheticEvent<HTMLImageElement>): void {
  image.style.opacity = "0";
  const askAgain = () => {
    stop();
    clearTimeout(timer);
    image.setAttribute("src", image.src);
  };
  const stop = addConnectivityListener((isConnected) => {
    if (isConnected) {
      askedTwice.delete(image);
      askAgain();
    }
  });
  const timer = askedTwice.has(image) ? undefined : setTimeout(askAgain, spreadPause(RETRY_MS));
  askedTwice.add(image);
}

function show({ currentTarget: image }: SyntheticEvent<HTMLImageElement>): void {
  image.style.opacity = "";
}

/** A picture in its box. The toolkit's own takes three elements, and has the page laid out for each. */
export const Picture = ({
  uri,
  label = "",
  style,
  resizeMode = "cover",
  blurRadius,
  onError,
}: PictureProps) =>
  unstable_createElement("img", {
    src: uri,
    alt: label,
    draggable: false,
    style: [{ objectFit: resizeMode }, blurRadius && { filter: `blur(${blurRadius}px)` }, style],
    onLoad: onError ? undefined : show,
    onError: onError ?? hideUntilLoaded,
  });
