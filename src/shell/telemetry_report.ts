/*
 * Connects the measuring of waits to a report service. Two callbacks do the work: one asks the
 * server's config whether measuring is allowed, the other turns metrics into trace events and
 * sends them with a description of the device. The times of the app's start come in separately,
 * once they have been measured.
 */
import { sendReport } from "@/client/report_service";
import { getDeviceTimezone } from "@/model/time/time_zone";
import { BuildConfig } from "@/platform/build_config";
import { deviceCountry, deviceInfo, deviceLocale, isTablet } from "@/platform/device/device_info";
import { onStartMeasured } from "@/platform/device/start_times";
import { getWindowSize } from "@/platform/views/window_size";
import { getConfig } from "@/selectors/general";
import type { GetState } from "@/state/types/actions";
import { connectTelemetry, type Metric, Telemetry } from "@/utils/telemetry";

/** Each kind of wait has a line of its own in the trace: its place here. */
const TRACE_LINES = [
  "start:overall",
  "start:process_packages",
  "start:content_appeared",
  "start:select_server_screen",
  "start:channel_screen",
  "team:switch",
  "channel:loading",
  "channel:switch_loaded",
  "channel:switch_initial",
  "channel:close_drawer",
  "channel:open_drawer",
  "posts:loading",
  "post_list:thread",
  "post_list:permalink",
];

/** In the trace format that Chromium's tools read, with microseconds. */
function toTraceEvent({ name, startTime, endTime }: Metric) {
  // "start:overall" gets 0 and "posts:loading" 11; a name that isn't listed has no tid. Times come
  // in milliseconds: 5 to 8 gives ts 5000 and dur 3000.
  const line = TRACE_LINES.indexOf(name);
  return {
    cat: "velmora",
    ph: "X",
    name,
    ts: startTime * 1000,
    dur: (endTime - startTime) * 1000,
    pid: 0,
    tid: line === -1 ? undefined : line,
    args: { instanceKey: 0, tag: name },
  };
}

/**
 * Put together for each report, since window size and time zone can change meanwhile. The locale
 * is cut at its first hyphen, "de-DE" to "de".
 */
function describeDevice() {
  const { height, width } = getWindowSize();
  return {
    api_level: deviceInfo.apiLevel,
    build_number: deviceInfo.buildNumber,
    bundle_id: deviceInfo.bundleId,
    brand: deviceInfo.brand,
    country: deviceCountry(),
    device_id: deviceInfo.deviceId,
    device_locale: deviceLocale().split("-", 1)[0],
    device_type: deviceInfo.deviceType,
    device_unique_id: deviceInfo.uniqueId,
    height: Math.floor(height),
    is_emulator: deviceInfo.isEmulator,
    is_tablet: isTablet(),
    manufacturer: deviceInfo.manufacturer,
    max_memory: deviceInfo.maxMemory,
    model: deviceInfo.model,
    system_name: deviceInfo.systemName,
    system_version: deviceInfo.systemVersion,
    timezone: getDeviceTimezone(),
    app_version: deviceInfo.appVersion,
    width: Math.floor(width),
  };
}

/** Lets the app's waits be measured where build and server both allow it. */
export function startTelemetry(getState: GetState): void {
  const { TelemetryEnabled, TelemetryUrl, TelemetryApiKey } = BuildConfig;
  if (!TelemetryEnabled) {
    return;
  }
  connectTelemetry({
    // Read from the state at each question, so a changed config counts without a restart.
    isAllowed: () => getConfig(getState()).EnableDiagnostics === "true",
    send(metrics) {
      // Leaves out waits that haven't ended; a time of 0 counts as missing too.
      const trace_events = metrics.filter(({ startTime, endTime }) => startTime && endTime).map(toTraceEvent);
      const device_info = { ...describeDevice(), server_version: getConfig(getState()).Version };
      sendReport(TelemetryUrl, { data: { trace_events, device_info } }, TelemetryApiKey);
    },
  });
  onStartMeasured(({ appReload, processPackagesStart, processPackagesEnd, appContentAppeared }) => {
    Telemetry.setAppStartTime(appReload);
    Telemetry.include([
      { name: "start:process_packages", startTime: processPackagesStart, endTime: processPackagesEnd },
      { name: "start:content_appeared", startTime: appReload, endTime: appContentAppeared },
    ]);
    // Only begun here, and dated back to the reload.
    Telemetry.start(["start:overall"], appReload);
  });
}
