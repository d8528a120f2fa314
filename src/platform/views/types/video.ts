import type { Ref } from "react";

export interface VideoRef {
  /** In seconds. */
  seek(time: number): void;
}

export interface VideoProps {
  ref?: Ref<VideoRef>;
  uri: string;
  isPaused: boolean;
  /** Once it can be played; in seconds. */
  onLoad: (duration: number) => void;
  onProgress: (time: number) => void;
  onEnd: () => void;
  onError: () => void;
}
