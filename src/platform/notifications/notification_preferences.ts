export interface DeviceNotificationPreferences {
  defaultUri?: string;
  /** "none" for silence; nothing while the device's own sound is in force. */
  selectedUri?: string;
  sounds: { name: string; uri: string }[];
  shouldVibrate: boolean;
  shouldBlink: boolean;
}

/** Since Android 8 these belong to the system's settings, and no installed package reaches them before. */
export const notificationPreferencesBridge = {
  getPreferences: async (): Promise<DeviceNotificationPreferences> => {
    throw new Error("not available");
  },
  setNotificationSound: (_uri?: string): void => {},
  setShouldVibrate: (_isOn: boolean): void => {},
  setShouldBlink: (_isOn: boolean): void => {},
  previewSound: (_uri: string): void => {},
};
