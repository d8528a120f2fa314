interface ProcessState {
  appStarted: boolean;
  appStartedFromPushNotification: boolean;
  deviceToken: string | undefined;
}

/** Known only as long as the process lives; never saved. */
export const ProcessFlags: ProcessState = {
  appStarted: false,
  appStartedFromPushNotification: false,
  deviceToken: undefined,
};
