/*
 * Lays a play button, the times, a seek bar and a full screen button over a video, and hides them
 * while it plays. The state of playing belongs to the parent: the controls get it as props and ask
 * for changes through callbacks. What they own is whether they are shown, together with a single
 * timer that hides them. They stay up while the video is paused, ended or loading.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { Pressable, StyleSheet, Text, View } from "react-native";
import { Loading } from "@/components/loading";
import { Touchable } from "@/components/touchable";
import { useTheme } from "@/components/use_theme";
import type { IconName } from "@/components/vector_icon/glyphs";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { useFormatter } from "@/i18n/formatter_context";
import { addAppStateListener } from "@/platform/device/app_state";
import { MotionView } from "@/platform/views/motion_view";
import { SeekBar } from "@/platform/views/seek_bar";
import { formatPlayingTime } from "@/screens/image_preview/playing_time";

const FADE_MS = 250;
const SHOWN_MS = 2000;

export type PlayerState = "playing" | "paused" | "ended";

/**
 * The record covers each PlayerState, so a new state won't compile until it has a button.
 */
const BUTTONS: Record<PlayerState, { icon: IconName<"material">; id: string; defaultMessage: string }> = {
  playing: { icon: "pause", id: "mobile.video_playback.pause", defaultMessage: "Pause" },
  paused: { icon: "play-arrow", id: "mobile.video_playback.play", defaultMessage: "Play" },
  ended: { icon: "replay", id: "mobile.video_playback.replay", defaultMessage: "Play again" },
};

interface VideoControlsProps {
  state: PlayerState;
  isLoading: boolean;
  /** In seconds, like the duration. */
  time: number;
  /**
   * Player passes 0 until the video has loaded.
   */
  duration: number;
  onPlayPause: () => void;
  onReplay: () => void;
  onSeek: (time: number) => void;
  onFullScreen: () => void;
}

/** Lie over a video, and leave it free while it plays. A tap on it brings them back. */
export function VideoControls({
  state,
  isLoading,
  time,
  duration,
  onPlayPause,
  onReplay,
  onSeek,
  onFullScreen,
}: VideoControlsProps) {
  const { centerChannelBg, linkColor } = useTheme();
  const { formatMessage } = useFormatter();
  const [isShown, setIsShown] = useState(true);
  // Kept in a ref because it has to outlast renders without causing any. At most one timer is
  // pending, since hold and hideAfter both clear the old one first.
  const hiding = useRef<ReturnType<typeof setTimeout>>(undefined);
  const isPlaying = state === "playing";

  // Shows the controls with no end set; a caller who wants them to go again must call hideAfter
  // afterwards.
  const hold = () => {
    clearTimeout(hiding.current);
    setIsShown(true);
  };
  const hideAfter = (delay: number) => {
    clearTimeout(hiding.current);
    // setTimeout passes its third argument on, so this calls setIsShown(false) after the delay.
    hiding.current = setTimeout(setIsShown, delay, false);
  };
  useEffect(() => () => clearTimeout(hiding.current), []);
  const mustShow = !isPlaying || isLoading;
  // Brings the controls back when playing stops or loading begins, and drops a pending timer that
  // would hide them. It does nothing when playing starts, so the timer set by pressButton survives
  // that change.
  useEffect(() => {
    if (mustShow) {
      hold();
    }
  }, [mustShow]);
  // onPlayPause is a toggle, so without the check a paused video would start when the app goes to
  // the background. As an effect event it sees the current state, though the listener is added
  // only once.
  const pause = useEffectEvent(() => isPlaying && onPlayPause());
  useEffect(() => addAppStateListener((appState) => appState === "background" && pause()), []);

  const pressButton = () => {
    // Replay leaves the controls up for 500 ms, twice as long as resuming does. Pausing sets no
    // timer, because the controls have to stay then.
    if (state === "ended") {
      hideAfter(500);
      onReplay();
      return;
    }
    if (state === "paused") {
      hideAfter(250);
    }
    onPlayPause();
  };
  // What is left after taking out the icon is the id and default message that Touchable gets as
  // its label.
  const { icon, ...label } = BUTTONS[state];
  // The seek bar gets whole seconds, so 12.2 and 12.9 both put it at 12.
  const seconds = Math.floor(time);
  // The order matters: the Pressable lies underneath and catches taps beside the buttons, which
  // "box-none" lets through. Once hidden, the layer is at "none", so an unseen button can't be
  // pressed and a tap brings the controls back.
  return (
    <>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={formatMessage({
          id: "mobile.video_playback.show_controls",
          defaultMessage: "Show the controls",
        })}
        onPress={() => {
          // hold comes first because it clears the timer; the other way round it would undo the
          // hiding. Each tap during play thus gives a fresh two seconds.
          hold();
          if (isPlaying) {
            hideAfter(SHOWN_MS);
          }
        }}
        style={StyleSheet.absoluteFill}
      />
      <MotionView
        pose={{ opacity: isShown ? 1 : 0 }}
        duration={FADE_MS}
        pointerEvents={isShown ? "box-none" : "none"}
        style={[StyleSheet.absoluteFill, styles.controls]}
      >
        {isLoading ? (
          <View style={styles.button}>
            <Loading color="white" />
          </View>
        ) : (
          <Touchable
            label={label}
            onPress={pressButton}
            style={[styles.button, { backgroundColor: linkColor }]}
          >
            <VectorIcon type="material" name={icon} size={34} style={{ color: centerChannelBg }} />
          </Touchable>
        )}
        <View style={styles.lowerRow}>
          <View style={styles.progress}>
            <View style={styles.times}>
              <Text style={[styles.time, styles.white]}>{formatPlayingTime(time)}</Text>
              <Text style={[styles.time, styles.white]}>{formatPlayingTime(duration)}</Text>
            </View>
            <SeekBar
              label={formatMessage({ id: "mobile.video_playback.position", defaultMessage: "Position" })}
              time={seconds}
              duration={Math.floor(duration)}
              color={linkColor}
              onSeekStart={hold}
              onSeek={onSeek}
              onSeekEnd={(place) => {
                // The final place is sent before the controls go. During play they then start to
                // fade at once, which also ends the hold from onSeekStart; on a paused video they
                // stay.
                onSeek(place);
                if (isPlaying) {
                  hideAfter(0);
                }
              }}
            />
          </View>
          <Touchable
            label={{ id: "mobile.video_playback.full_screen", defaultMessage: "Full screen" }}
            onPress={onFullScreen}
            style={styles.fullScreen}
          >
            <VectorIcon type="material" name="fullscreen" size={28} style={styles.white} />
          </Touchable>
        </View>
      </MotionView>
    </>
  );
}

const styles = StyleSheet.create({
  controls: { alignItems: "center", justifyContent: "center" },
  button: {
    width: 50,
    height: 50,
    borderRadius: 25,
    alignItems: "center",
    justifyContent: "center",
  },
  white: { color: "white" },
  lowerRow: {
    position: "absolute",
    bottom: 64,
    left: 16,
    right: 4,
    flexDirection: "row",
    alignItems: "flex-end",
  },
  progress: { flex: 1 },
  times: { flexDirection: "row", justifyContent: "space-between" },
  time: { fontSize: 12 },
  fullScreen: { width: 44, height: 44, alignItems: "center", justifyContent: "center" },
});
