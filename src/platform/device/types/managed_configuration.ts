/** What the device's owner has set; empty on a device that nobody manages. */
export interface ManagedConfigValues {
  inAppPinCode?: string;
  blurApplicationScreen?: string;
  jailbreakProtection?: string;
  vendor?: string;
  serverUrl?: string;
  username?: string;
  allowOtherServers?: string;
  useVPN?: string;
  timeoutVPN?: string;
  copyAndPasteProtection?: string;
}
