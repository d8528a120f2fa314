import { unstable_createElement } from "react-native-web";
import type { PictureProps } from "./types/picture";

/** A picture that fills its box. The toolkit's own takes three elements, and has the page laid out for each. */
export const Picture = ({ uri, label = "", style, onError }: PictureProps) =>
  unstable_createElement("img", {
    src: uri,
    alt: label,
    draggable: false,
    style: [{ objectFit: "cover" }, style],
    onError,
  });
