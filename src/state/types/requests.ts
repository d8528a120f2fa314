import type { ReportedError } from "@/model/types/errors";
import type { REQUEST_STEMS } from "@/state/request_stems";

export type RequestStatusValue = "not_started" | "started" | "success" | "failure" | "cancelled";

/** Where the last call of one remote operation stands. */
export interface RequestState<Failure = ReportedError> {
  status: RequestStatusValue;
  /** Why the last call failed; stays readable while a new one runs. */
  error: Failure | null;
}

type RequestAreas = typeof REQUEST_STEMS;

type PlainRequests = { [Area in keyof RequestAreas]: { [Key in keyof RequestAreas[Area]]: RequestState } };

export type RequestsState = Omit<PlainRequests, "general" | "files"> & {
  general: Omit<PlainRequests["general"], "websocket"> & {
    /** Its error counts the failed attempts in a row. */
    websocket: RequestState<number>;
  };
  files: { uploadFiles: RequestState<ReportedError | string> };
};
