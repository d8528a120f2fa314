import Slider from "@react-native-community/slider";
import type { SeekBarProps } from "./types/seek_bar";

/** Where a video is, to be moved. */
export const SeekBar = ({ label, time, duration, color, onSeekStart, onSeek, onSeekEnd }: SeekBarProps) => (
  <Slider
    accessibilityLabel={label}
    value={time}
    maximumValue={Math.max(duration, 1)}
    step={1}
    minimumTrackTintColor={color}
    thumbTintColor={color}
    onSlidingStart={onSeekStart}
    onValueChange={onSeek}
    onSlidingComplete={onSeekEnd}
  />
);
