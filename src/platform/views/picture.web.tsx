import type { SyntheticEvent } from "react";
import { unstable_createElement } from "react-native-web";
import { addConnectivityListener } from "@/platform/network/connectivity";
import type { PictureProps } from "./types/picture";

/**
 * Leaves the place of a picture that can't be loaded empty, where the browser would draw a sign of its own. One that found
 * no network is asked for again once there is one, which the browser doesn't do by itself.
 */
function hideUntilLoaded({ currentTarget: image }: SyntheticEvent<HTMLImageElement>): void {
  image.style.opacity = "0";
  const stop = addConnectivityListener((isConnected) => {
    if (isConnected) {
      stop();
      image.setAttribute("src", image.src);
    }
  });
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
