/** When the app's start got how far, in milliseconds since the epoch. */
export interface StartTimes {
  appReload: number;
  processPackagesStart: number;
  processPackagesEnd: number;
  appContentAppeared: number;
}
