/** When a wait began that is reported once the screen is there, in milliseconds since the epoch; 0 when idle. */
export const LoadTimeCounters = { initialLoad: 0, channelSwitch: 0, teamSwitch: 0 };

export type LoadTimeCounter = keyof typeof LoadTimeCounters;
