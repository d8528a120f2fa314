/*
 * Tracks the status and last error of the app's requests, with reducers built from the table
 * `REQUEST_STEMS`: one for a stem, combined by area, then combined into the whole. A record first
 * meets the filter on `TYPES`; if it passes, the combined reducers hand it down to
 * `handleRequest`, which compares it with the three types of its stem. Requests that a record
 * isn't about return their state as it is, so their objects stay the same. An undefined state
 * skips the filter so that the initial state can be built.
 */
import { combineReducers } from "redux";
import { RequestStatus } from "@/model/constants/request_status";
import { FileTypes } from "@/state/action_types/files";
import { GeneralTypes } from "@/state/action_types/general";
import { PostTypes } from "@/state/action_types/posts";
import { SearchTypes } from "@/state/action_types/search";
import { UserTypes } from "@/state/action_types/users";
import type { StateReducer } from "@/state/reducers/create_reducer";
import { REQUEST_STEMS } from "@/state/request_stems";
import type { ActionType } from "@/state/types/actions";
import type { RequestState, RequestsState } from "@/state/types/requests";

interface RequestRecord {
  type: string;
  error?: unknown;
}

type AnyRequestState = RequestState<unknown>;

/** By stem, the records that put a request back to its start. */
const RESETS: Readonly<Record<string, ActionType | undefined>> = {
  PING: GeneralTypes.PING_RESET,
  WEBSOCKET: GeneralTypes.WEBSOCKET_CLOSED,
  CREATE_POST: PostTypes.CREATE_POST_RESET_REQUEST,
  CHECK_MFA: UserTypes.LOGOUT_SUCCESS,
  LOGIN: UserTypes.LOGOUT_SUCCESS,
  LOGOUT: UserTypes.RESET_LOGOUT_STATE,
  SEARCH_FLAGGED_POSTS: SearchTypes.REMOVE_SEARCH_POSTS,
  SEARCH_PINNED_POSTS: SearchTypes.REMOVE_SEARCH_POSTS,
  SEARCH_RECENT_MENTIONS: SearchTypes.REMOVE_SEARCH_POSTS,
  SEARCH_POSTS: SearchTypes.REMOVE_SEARCH_POSTS,
};

/**
 * Makes a new object on each call, so a reset replaces the state even when the request was already
 * at its start.
 */
export function initialRequestState(): AnyRequestState {
  return { status: RequestStatus.NOT_STARTED, error: null };
}

/** Screens act each time a state is replaced, so every record of the request makes a new one. */
export function handleRequest(
  requestType: string,
  successType: string,
  failureType: string,
  state: AnyRequestState,
  action: RequestRecord,
): AnyRequestState {
  switch (action.type) {
    case requestType:
      // The spread keeps the error of the last failure visible during a new attempt; only success,
      // a reset or another outcome replaces it.
      return { ...state, status: RequestStatus.STARTED };
    case successType:
      return { status: RequestStatus.SUCCESS, error: null };
    case failureType:
      return { status: RequestStatus.FAILURE, error: action.error ?? null };
    default:
      return state;
  }
}

/**
 * Turns an exception into something that can be stored. An error with its own `intl` key becomes a
 * plain copy of its enumerable fields, another becomes text such as "TypeError: No network", and
 * what is no `Error` passes unchanged.
 */
function toPlainError(error: unknown): unknown {
  if (!(error instanceof Error)) {
    return error;
  }
  return Object.hasOwn(error, "intl") ? { ...error } : String(error);
}

export function handleUploadFilesRequest(
  requestType: string,
  successType: string,
  failureType: string,
  cancelType: string,
  state: AnyRequestState,
  action: RequestRecord,
): AnyRequestState {
  // `handleRequest` knows no cancel type and would return the state as it was, so this comes
  // first.
  if (action.type === cancelType) {
    return { status: RequestStatus.CANCELLED, error: null };
  }
  // The error is replaced in a copy, because other reducers receive the same record.
  const plainAction = action.type === failureType ? { ...action, error: toPlainError(action.error) } : action;
  return handleRequest(requestType, successType, failureType, state, plainAction);
}

function requestReducer(stem: string): StateReducer<AnyRequestState> {
  const [request, success, failure] = [`${stem}_REQUEST`, `${stem}_SUCCESS`, `${stem}_FAILURE`] as const;
  // A stem without an entry in `RESETS` compares with undefined, which no record's type equals.
  // `LOGOUT_SUCCESS` puts `LOGIN` back to its start, while for the stem `LOGOUT` it is the
  // success.
  return (state = initialRequestState(), action) =>
    action.type === RESETS[stem]
      ? initialRequestState()
      : handleRequest(request, success, failure, state, action);
}

const uploadFilesReducer: StateReducer<AnyRequestState> = (state = initialRequestState(), action) =>
  handleUploadFilesRequest(
    FileTypes.UPLOAD_FILES_REQUEST,
    FileTypes.UPLOAD_FILES_SUCCESS,
    FileTypes.UPLOAD_FILES_FAILURE,
    FileTypes.UPLOAD_FILES_CANCEL,
    state,
    action,
  );

function areaReducer(stems: Readonly<Record<string, string>>) {
  // Uploads need their own reducer, as they can be cancelled and may fail with an exception.
  const reducers = Object.entries(stems).map(([key, stem]) => [
    key,
    stem === "UPLOAD_FILES" ? uploadFilesReducer : requestReducer(stem),
  ]);
  return combineReducers(Object.fromEntries(reducers));
}

const areas = Object.entries(REQUEST_STEMS).map(([area, stems]) => [area, areaReducer(stems)]);

/** `RequestsState` is made from the same table of stems. */
const reduceRequests = combineReducers(Object.fromEntries(areas)) as StateReducer<RequestsState>;

/**
 * Must contain each type that a reducer below acts on. One left out is dropped before it gets
 * there, which is why resets and the upload's cancel type are added to the three types of a stem.
 */
const TYPES = new Set<string>([
  ...Object.values(REQUEST_STEMS)
    .flatMap((stems) => Object.values(stems))
    .flatMap((stem) => [`${stem}_REQUEST`, `${stem}_SUCCESS`, `${stem}_FAILURE`]),
  ...Object.values(RESETS).flatMap((type) => type ?? []),
  FileTypes.UPLOAD_FILES_CANCEL,
]);

/** Most records are about no request, and need not pass a hundred reducers. */
export const requestsReducer: StateReducer<RequestsState> = (state, action) =>
  state && !TYPES.has(action.type) ? state : reduceRequests(state, action);
