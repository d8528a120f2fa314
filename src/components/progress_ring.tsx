/*
 * Draws a ring that fills clockwise from the top over a paler or other track, with room for
 * children in the middle and the value exposed to screen readers.
 */
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { Path, Svg } from "@/platform/views/svg";

const WIDTH = 4;

interface ProgressRingProps {
  /** What is on its way. */
  label: string;
  /** From 0 to 100. */
  progress: number;
  size: number;
  color: string;
  trackColor: string;
  /** Stands in the middle. */
  children?: ReactNode;
}

export function ProgressRing({ label, progress, size, color, trackColor, children }: ProgressRingProps) {
  // A stroke lies half on each side of its path, so the radius leaves room for it: a size of 44
  // gives 20.
  const radius = (size - WIDTH) / 2;
  // The circumference turns progress into a dash: with radius 20 it is about 125.7, so 25 percent
  // draws 31.4. The gap is a full circumference, so no second dash appears.
  const length = 2 * Math.PI * radius;
  const half = (distance: number) => `a ${radius} ${radius} 0 1 1 0 ${distance}`;
  const circle = `M ${size / 2} ${WIDTH / 2} ${half(2 * radius)} ${half(-2 * radius)}`;
  return (
    <View style={[styles.ring, { width: size, height: size }]}>
      <View
        role="progressbar"
        aria-label={label}
        aria-valuemin={0}
        aria-valuemax={100}
        aria-valuenow={Math.round(progress)}
        style={StyleSheet.absoluteFill}
      >
        <Svg width={size} height={size} viewBox={`0 0 ${size} ${size}`} aria-hidden>
          <Path d={circle} fill="none" stroke={trackColor} strokeWidth={WIDTH} />
          <Path
            d={circle}
            fill="none"
            stroke={color}
            strokeWidth={WIDTH}
            strokeDasharray={`${(length * progress) / 100} ${length}`}
          />
        </Svg>
      </View>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ ring: { alignItems: "center", justifyContent: "center" } });
