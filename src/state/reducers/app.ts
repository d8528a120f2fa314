import type { AppInfoState } from "@/model/types/device";
import { deviceInfo } from "@/platform/device/device_info";
import { createLastingReducer } from "@/state/reducers/create_reducer";

/** A saved state from another build is largely thrown away, so each build has to sign its own from the start. */
const runningApp: AppInfoState = { build: deviceInfo.buildNumber, version: deviceInfo.appVersion };

export const appReducer = createLastingReducer(runningApp, {});
