/*
 * Names four families of job operations and the plain records beside them.
 */
import { actionTypes } from "@/state/action_types/action_types";

export const JobTypes = actionTypes({
  families: ["CREATE_JOB", "CANCEL_JOB", "GET_JOB", "GET_JOBS"],
  records: ["RECEIVED_JOB", "RECEIVED_JOBS", "RECEIVED_JOBS_BY_TYPE"],
});
