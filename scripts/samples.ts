const pick = (times: readonly number[], share: number): number =>
  times.toSorted((a, b) => a - b)[Math.floor(times.length * share)] ?? Number.NaN;

export const median = (times: readonly number[]): number => pick(times, 0.5);

/** Other programs lengthen a time, never shorten it, so the quickest tell most; the very first may be luck. */
export const lowerQuartile = (times: readonly number[]): number => pick(times, 0.25);
