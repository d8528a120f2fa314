import { BuildConfig } from "@/platform/build_config";
import { getCurrentChannel } from "@/selectors/channels";
import { getCurrentUser, getMyCurrentChannelMembership } from "@/selectors/common";
import { getConfig } from "@/selectors/general";
import { getCurrentTeam, getCurrentTeamMembership } from "@/selectors/teams";
import type { GetState } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";

/** Which part of the app a report comes from. */
export const LOGGER_EXTENSION = "extension";
export const LOGGER_SCRIPT = "script";
export const LOGGER_SCRIPT_WARNING = "script-warning";

export interface Breadcrumb {
  category: string;
  message: string;
  level?: "warn";
  data?: Record<string, string>;
}

interface CrashContext {
  user: object;
  extra: object;
  tags: Record<string, string | undefined>;
}

export interface CrashReport extends CrashContext {
  logger: string;
  exception?: Error;
  message?: string;
}

interface CrashReportClient {
  configure(serviceKey: string, options: object): void;
  /** Goes along with the reports that follow. */
  addBreadcrumb(breadcrumb: Breadcrumb): void;
  send(report: CrashReport): void;
}

/** This build has no such service. One that has puts its client here before the app starts. */
export const CrashReports: { client: CrashReportClient } = {
  client: { configure: () => {}, addBreadcrumb: () => {}, send: () => {} },
};

export function initializeSentry(): void {
  const { SentryEnabled, SentryDsnAndroid, SentryOptions } = BuildConfig;
  CrashReports.client.configure(SentryEnabled ? SentryDsnAndroid : "", SentryOptions);
}

export function addBreadcrumb(breadcrumb: Breadcrumb): void {
  try {
    CrashReports.client.addBreadcrumb(breadcrumb);
  } catch {
    // A trail that can't be kept must not disturb what it follows.
  }
}

const rolesOf = (member: { roles?: string } | null | undefined) => member && { roles: member.roles };

/** Says who and where in ids only. */
function describe(state: StoreState): CrashContext {
  const { BuildDate, BuildFleetReady, BuildHash, BuildHashFleet, BuildNumber } = getConfig(state);
  const user = getCurrentUser(state);
  const team = getCurrentTeam(state);
  const channel = getCurrentChannel(state);
  return {
    user: user
      ? { userID: user.id, email: "", username: "", extra: { locale: user.locale, roles: user.roles } }
      : {},
    extra: {
      currentTeam: team && { id: team.id },
      currentTeamMember: rolesOf(getCurrentTeamMembership(state)),
      currentChannel: channel && { id: channel.id, type: channel.type },
      currentChannelMember: rolesOf(getMyCurrentChannelMembership(state)),
      config: { BuildDate, BuildFleetReady, BuildHash, BuildHashFleet, BuildNumber },
    },
    tags: { serverBuildHash: BuildHash, serverBuildNumber: BuildNumber },
  };
}

interface StateReader {
  getState: GetState;
}

function report(content: Pick<CrashReport, "logger" | "exception" | "message">, store: StateReader): void {
  if (!BuildConfig.SentryEnabled) {
    return;
  }
  try {
    const state = store.getState();
    // A server that says nothing allows it.
    if ((getConfig(state).EnableDiagnostics ?? "true") !== "true") {
      return;
    }
    CrashReports.client.send({ ...content, ...describe(state) });
  } catch {
    // Whatever goes wrong while a failure is reported must not become the next one.
  }
}

export const captureMessage = (message: string, logger: string, store: StateReader) =>
  report({ message, logger }, store);

export const captureException = (exception: Error, logger: string, store: StateReader) =>
  report({ exception, logger }, store);

interface ThrownRecord {
  message?: string;
  intl?: { defaultMessage?: string };
  server_error_id?: string;
  status_code?: number;
  url?: string;
}

/** A value that was thrown without being an error says too little for a report of its own. */
function leaveTrace(value: ThrownRecord, isFatal: boolean): void {
  const { message, intl, server_error_id, status_code, url } = value;
  const data = {
    isFatal: `${isFatal}`,
    server_error_id,
    status_code: status_code?.toString(),
    url: url && /^https?:\/\/[^/]+(\/.*)$/.exec(url)?.[1],
  };
  addBreadcrumb({
    category: server_error_id ? "uncaught-app-error" : "uncaught-non-error",
    level: "warn",
    message: message || intl?.defaultMessage || "no message provided",
    data: Object.fromEntries(
      Object.entries(data).flatMap(([name, text]) => (text === undefined ? [] : [[name, text]])),
    ),
  });
}

/** Takes whatever was thrown and not caught. */
export function captureJSException(thrown: unknown, isFatal: boolean, store: StateReader): void {
  if (thrown instanceof Error) {
    captureException(thrown, LOGGER_SCRIPT, store);
  } else if (typeof thrown === "object" && thrown !== null) {
    leaveTrace(thrown, isFatal);
  }
}
