export interface SeekBarProps {
  label: string;
  /** In whole seconds, like the duration. */
  time: number;
  duration: number;
  color: string;
  onSeekStart: () => void;
  /** For each place that the thumb passes. */
  onSeek: (time: number) => void;
  onSeekEnd: (time: number) => void;
}
