/*
 * Keeps jobs under their ids and, apart from that, the last list received for each job type. The
 * two slices are fed by different actions, so a list by type does not add to the jobs held by id.
 */
import { combineReducers } from "redux";
import type { JobRecord, JobsState } from "@/model/types/admin";
import { JobTypes } from "@/state/action_types/jobs";
import { createLastingReducer, NOTHING } from "@/state/reducers/create_reducer";
import { withEntry, withItems } from "@/state/reducers/records";

const getId = (job: JobRecord) => job.id;

const jobs = createLastingReducer<JobsState["jobs"]>(NOTHING, {
  [JobTypes.RECEIVED_JOB]: (state, { data }) => withItems(state, [data], getId),
  [JobTypes.RECEIVED_JOBS]: (state, { data }) => withItems(state, data, getId),
});

const jobsByTypeList = createLastingReducer<JobsState["jobsByTypeList"]>(NOTHING, {
  // The type is read from the first job, so a list must hold jobs of one type. An empty list names
  // no type and leaves the state as it is.
  [JobTypes.RECEIVED_JOBS_BY_TYPE]: (state, { data }) =>
    data[0] ? withEntry(state, data[0].type, data) : state,
});

export const jobsReducer = combineReducers({ jobs, jobsByTypeList });
