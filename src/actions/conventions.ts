import { openQuestion } from "@/actions/late_answers";
import { keepWritten } from "@/actions/session/left_forms";
import { sessionEnded } from "@/client/client_error";
import { Vadivi4 } from "@/client/vadivi4";
import type { ReportedError } from "@/model/types/errors";
import { ErrorTypes } from "@/state/action_types/errors";
import { UserTypes } from "@/state/action_types/users";
import type {
  ActionRecord,
  ActionResult,
  ActionType,
  Dispatch,
  GetState,
  Operation,
} from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";
import { toError } from "@/utils/to_error";

export type AsyncOperation<Data = true> = Operation<Promise<ActionResult<Data>>>;

type NeedsNoFields<T> = T extends ActionType ? ({ type: T } extends ActionRecord<T> ? true : false) : false;

/** Hears why the server has refused for good what was shown as done already. */
export type RefusalHandler = (error: ReportedError) => void;

/** The stem of the three records that say how a call stands: _REQUEST, _SUCCESS and _FAILURE. */
export type RequestFamily = {
  [T in ActionType]: T extends `${infer Stem}_REQUEST`
    ? false extends NeedsNoFields<`${Stem}_${"REQUEST" | "SUCCESS" | "FAILURE"}`>
      ? never
      : Stem
    : never;
}[ActionType];

function callRecord(
  family: RequestFamily,
  state: "REQUEST" | "SUCCESS" | "FAILURE",
  fields?: { error: Error },
) {
  // `RequestFamily` has made sure that there is such a record.
  return { type: `${family}_${state}`, ...fields } as ActionRecord;
}

interface ServerCall<Reply> {
  call: (dispatch: Dispatch, getState: GetState) => Promise<Reply>;
  /**
   * What the reply changes, in one step with the success of the family. `asked` is the state of the time of the call:
   * what has changed since may be newer than the reply.
   */
  records?: (reply: Reply, getState: GetState, asked: StoreState) => ActionRecord[];
  family?: RequestFamily;
  /** What a failure changes, for calls without a family. */
  failureRecords?: (error: Error) => ActionRecord[];
  /** Of this family only the failure is recorded. */
  failureOf?: RequestFamily;
  /** For calls where a 401 can mean a wrong password. */
  keepsSession?: boolean;
  /** For failures that are nothing to report. */
  isSilent?: boolean;
}

/** Resolves to what `call` resolves to, or to the error with which anything on the way failed. */
export function callServer<Reply>({
  call,
  records,
  failureRecords,
  family,
  failureOf = family,
  keepsSession,
  isSilent,
}: ServerCall<Reply>): AsyncOperation<Reply> {
  return async (dispatch, getState) => {
    const session = Vadivi4.sessionSignal;
    const asked = getState();
    if (family) {
      dispatch(callRecord(family, "REQUEST"));
    }
    const question = openQuestion(asked);
    try {
      const data = await call(dispatch, getState);
      if (session.aborted) {
        throw sessionEnded();
      }
      const changes = [...(records?.(data, getState, asked) ?? [])];
      if (family) {
        changes.push(callRecord(family, "SUCCESS"));
      }
      if (changes.length > 0) {
        dispatch(question.answer(changes, getState()));
      }
      return { data };
    } catch (thrown) {
      const error = toError(thrown);
      // What is left of an ended session must not show up in the next one.
      if (session.aborted) {
        return { error: sessionEnded() };
      }
      if (!keepsSession) {
        forceLogoutIfNecessary(error, dispatch, getState);
      }
      if (failureOf) {
        dispatch(callRecord(failureOf, "FAILURE", { error }));
      }
      if (failureRecords) {
        dispatch(question.answer(failureRecords(error), getState()));
      }
      if (!isSilent) {
        dispatch(logError(error));
      }
      return { error };
    } finally {
      question.close();
    }
  };
}

/** For calls whose reply is a mere status. */
export async function confirm(reply: Promise<unknown>): Promise<true> {
  await reply;
  return true;
}

/** The types whose records need nothing but the reply. */
type ReplyType<Reply> = {
  [T in ActionType]: { type: T; data: Reply } extends ActionRecord<T> ? T : never;
}[ActionType];

interface Binding<Reply> extends Omit<ServerCall<Reply>, "call" | "records"> {
  received?: ReplyType<Reply>;
}

/** The operation of one client method: takes its arguments and stores its reply. */
export function bindClientFunc<Params extends unknown[], Reply>(
  clientFunc: (...params: Params) => Promise<Reply>,
  { received, ...conventions }: Binding<Reply> = {},
): (...params: Params) => AsyncOperation<Reply> {
  // `ReplyType` has made sure that the reply fits.
  const store = (data: Reply) => (received ? [{ type: received, data } as ActionRecord] : []);
  return (...params) => callServer({ ...conventions, call: () => clientFunc(...params), records: store });
}

/** Ends the session here when the server says that it has expired. */
export function forceLogoutIfNecessary(error: ReportedError, dispatch: Dispatch, getState: GetState): void {
  const isSignedIn = Boolean(getState().entities.users.currentUserId);
  if (isSignedIn && error.status_code === 401 && error.url && !error.url.includes("/login")) {
    dispatch(keepWritten());
    Vadivi4.setToken("");
    dispatch({ type: UserTypes.LOGOUT_SUCCESS, data: {} });
  }
}

/** Keeps the error in the log. The server hears of it, too, unless it knows already or cannot be reached. */
export function logError(error: ReportedError, displayable = false): AsyncOperation {
  return async (dispatch) => {
    if (error.server_error_id === "api.context.session_expired.app_error") {
      return { data: true };
    }

    // Name, message and stack of an error are otherwise left out of copies.
    const { name, message, stack } = error;
    const serialised = { ...error, name, message, stack };
    if (!error.server_error_id && !stack?.includes("TypeError: Failed to fetch")) {
      await Vadivi4.logClientError(JSON.stringify(serialised)).catch(() => undefined);
    }
    dispatch({ type: ErrorTypes.LOG_ERROR, displayable, error: serialised });
    return { data: true };
  };
}

/** For what changes nothing but the state here. */
export const toOperation =
  (record: ActionRecord): AsyncOperation =>
  async (dispatch) => {
    dispatch(record);
    return { data: true };
  };

export const clearErrors = () => toOperation({ type: ErrorTypes.CLEAR_ERRORS });
