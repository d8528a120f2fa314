import { useEventListener } from "expo";
// The package needs what this one sets up.
import "expo-modules-core";
import { useVideoPlayer, type VideoPlayer, VideoView, type VideoViewProps } from "expo-video";
import { type ComponentType, useEffect, useImperativeHandle } from "react";
import { StyleSheet } from "react-native";
import type { VideoProps } from "./types/video";

// The browser's types ask for more of a player than the hook says it gives.
const PlayerView = VideoView as ComponentType<VideoViewProps>;

const PROGRESS_INTERVAL = 0.25;

/** Outside the component, which may not write to what a hook has returned. */
function seek(player: VideoPlayer, time: number): void {
  player.currentTime = time;
}

/** A video without any controls. */
export function Video({ ref, uri, isPaused, onLoad, onProgress, onEnd, onError }: VideoProps) {
  const player = useVideoPlayer(uri, (created) => {
    created.timeUpdateEventInterval = PROGRESS_INTERVAL;
  });
  useEffect(() => (isPaused ? player.pause() : player.play()), [player, isPaused]);
  useImperativeHandle(ref, () => ({ seek: (time) => seek(player, time) }), [player]);
  useEventListener(player, "statusChange", ({ status }) => {
    if (status === "readyToPlay") {
      onLoad(player.duration);
    } else if (status === "error") {
      onError();
    }
  });
  useEventListener(player, "timeUpdate", ({ currentTime }) => onProgress(currentTime));
  useEventListener(player, "playToEnd", onEnd);
  return <PlayerView player={player} nativeControls={false} contentFit="contain" style={styles.whole} />;
}

const styles = StyleSheet.create({ whole: { width: "100%", height: "100%" } });
