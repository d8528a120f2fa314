import { useEffect, useImperativeHandle, useRef } from "react";
import { unstable_createElement } from "react-native-web";
import type { VideoProps } from "./types/video";

/**
 * A video without any controls. The package that plays it on a phone misses here what is found out of a video before
 * the page shows it, such as that it is broken.
 */
export function Video({ ref, uri, isPaused, onLoad, onProgress, onEnd, onError }: VideoProps) {
  const element = useRef<HTMLVideoElement>(null);
  useEffect(() => {
    const video = element.current;
    if (video) {
      video.src = uri;
      return () => {
        // It would be heard for a while after it has left the page.
        video.pause();
        video.removeAttribute("src");
      };
    }
  }, [uri]);
  useEffect(() => {
    if (isPaused) {
      element.current?.pause();
    } else {
      // A pause that follows at once is no failure.
      element.current?.play().catch(() => {});
    }
  }, [isPaused]);
  useImperativeHandle(ref, () => ({
    seek(time) {
      if (element.current) {
        element.current.currentTime = time;
      }
    },
  }));
  return unstable_createElement("video", {
    ref: element,
    playsInline: true,
    onLoadedData: () => onLoad(element.current?.duration ?? 0),
    onTimeUpdate: () => onProgress(element.current?.currentTime ?? 0),
    onEnded: onEnd,
    onError,
    style: { width: "100%", height: "100%", objectFit: "contain" },
  });
}
