import { type MouseEvent, type PointerEvent, useEffect, useRef, useState } from "react";
import Lightbox, { type ControllerRef } from "yet-another-react-lightbox";
import Inline from "yet-another-react-lightbox/plugins/inline";
import Zoom from "yet-another-react-lightbox/plugins/zoom";
import "yet-another-react-lightbox/styles.css";
import { readPressedKey } from "./pressed_key.web";
import { type PicturePagerProps, PULL_AWAY_DISTANCE } from "./types/picture_pager";

declare module "yet-another-react-lightbox" {
  interface SlideTypes {
    picture: { type: "picture"; index: number };
    other: { type: "other"; index: number };
  }
}

const DOUBLE_TAP_MS = 300;
/** A mouse that has moved further has dragged something. */
const TAP_DISTANCE = 10;

/** The library's own words are English. */
const NO_LABELS = { Carousel: "", Slide: "", "Photo gallery": "", "{index} of {total}": "{index}/{total}" };

interface Press {
  x: number;
  y: number;
  /** The finger moves the page, and not the enlarged picture or something on the page. */
  isOnPage: boolean;
}

const distanceOf = ({ x, y }: Press, event: MouseEvent) => ({
  across: Math.abs(event.clientX - x),
  down: Math.abs(event.clientY - y),
});

/** Pages side by side, with pictures that zoom. */
export function PicturePager({
  pages,
  initialIndex,
  renderPage,
  onIndexChange,
  onSingleTap,
  onPullAway,
  previousLabel,
  nextLabel,
}: PicturePagerProps) {
  // A new list would start from the first page again.
  const [slides] = useState(() =>
    pages.map(({ isPicture }, index) => ({
      type: isPicture ? ("picture" as const) : ("other" as const),
      index,
    })),
  );
  const [controller, setController] = useState<ControllerRef | null>(null);
  const frame = useRef<HTMLDivElement>(null);
  useEffect(() => {
    // The pages may come late, and leave the focus to what somebody has opened or gone to meanwhile.
    if (document.activeElement?.matches("body, [data-layer]")) {
      controller?.focus();
    }
    // The library hears only keys that are pressed on a page. A menu leaves the focus elsewhere.
    const turn = (event: KeyboardEvent) => {
      const { current } = frame;
      const { target } = event;
      if (current?.closest("[inert]") || (target instanceof Node && current?.contains(target))) {
        return;
      }
      const key = readPressedKey(event);
      if (key === "ArrowLeft") {
        controller?.prev();
      } else if (key === "ArrowRight") {
        controller?.next();
      }
    };
    addEventListener("keydown", turn);
    return () => removeEventListener("keydown", turn);
  }, [controller]);
  const press = useRef<Press>({ x: 0, y: 0, isOnPage: false });
  const tap = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(tap.current), []);

  const begin = ({ clientX: x, clientY: y }: PointerEvent) => {
    press.current = { x, y, isOnPage: false };
  };
  // What lies on the page, and the library while a picture is enlarged, keep this event to themselves.
  const takeHold = ({ isPrimary }: PointerEvent) => {
    press.current.isOnPage = isPrimary;
  };
  const release = (event: PointerEvent) => {
    const { across, down } = distanceOf(press.current, event);
    if (press.current.isOnPage && down > PULL_AWAY_DISTANCE && down > across) {
      onPullAway();
    }
  };
  const click = (event: MouseEvent) => {
    const { across, down } = distanceOf(press.current, event);
    const isOnButton = event.target instanceof Element && event.target.closest("button") !== null;
    clearTimeout(tap.current);
    if (event.detail === 1 && across + down < TAP_DISTANCE && !isOnButton) {
      tap.current = setTimeout(onSingleTap, DOUBLE_TAP_MS);
    }
  };
  const noButton = pages.length < 2 || !matchMedia("(hover: hover)").matches ? () => null : undefined;
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: the keys that move and close the pages need no tap
    // biome-ignore lint/a11y/noStaticElementInteractions: it only looks on while the library handles the fingers
    <div
      ref={frame}
      style={{ flex: 1 }}
      onPointerDownCapture={begin}
      onPointerDown={takeHold}
      onPointerUpCapture={release}
      onClick={click}
    >
      <Lightbox
        index={initialIndex}
        slides={slides}
        plugins={[Inline, Zoom]}
        carousel={{ finite: true, padding: 0, spacing: "2px" }}
        controller={{ ref: setController, closeOnPullDown: true, closeOnPullUp: true }}
        toolbar={{ buttons: [] }}
        labels={{ ...NO_LABELS, Previous: previousLabel, Next: nextLabel }}
        styles={{ container: { "--yarl__controller_touch_action": "none" } }}
        // The older way to pinch zooms less than the fingers do.
        zoom={{ supports: ["picture"], maxZoom: 4, scrollToZoom: true, pinchZoomV4: true }}
        render={{
          buttonPrev: noButton,
          buttonNext: noButton,
          buttonZoom: () => null,
          slide: ({ slide }) => ("index" in slide ? renderPage(slide.index) : undefined),
        }}
        on={{ view: ({ index }) => onIndexChange(index) }}
      />
    </div>
  );
}
