import type { SeekBarProps } from "./types/seek_bar";

/** Where a video is, to be moved. The keys that move it, and the finger, mean nothing else meanwhile. */
export const SeekBar = ({ label, time, duration, color, onSeekStart, onSeek, onSeekEnd }: SeekBarProps) => (
  <input
    type="range"
    aria-label={label}
    min={0}
    max={Math.max(duration, 1)}
    step={1}
    value={time}
    style={{ width: "100%", height: 32, margin: 0, accentColor: color, touchAction: "none" }}
    onPointerDown={(event) => {
      event.stopPropagation();
      onSeekStart();
    }}
    onPointerUp={({ currentTarget }) => onSeekEnd(currentTarget.valueAsNumber)}
    onClick={(event) => event.stopPropagation()}
    onKeyDown={(event) => event.key !== "Escape" && event.stopPropagation()}
    onChange={({ target }) => onSeek(target.valueAsNumber)}
  />
);
