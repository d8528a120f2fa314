/*
 * Reports load times from effects: once after the first render, and whenever the current team or
 * channel id changes.
 */
import { useEffect } from "react";
import { recordLoadTime } from "@/actions/session/app";
import { type LoadTimeCounter, LoadTimeCounters } from "@/client/analytics";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { getCurrentChannelId, getCurrentTeamId } from "@/selectors/common";
import { Telemetry } from "@/utils/telemetry";

/** Reports how long the app took to get here, and takes to show another team or channel. */
export function useLoadTimes(skipMetrics: boolean): void {
  const dispatch = useDispatch();
  const teamId = useSelector(getCurrentTeamId);
  const channelId = useSelector(getCurrentChannelId);
  const report = (title: string, counter: LoadTimeCounter) => {
    // A counter of 0 has nothing to report. This matters on mount, when the effects for team and
    // channel run too, although nobody has switched yet.
    if (LoadTimeCounters[counter] !== 0) {
      dispatch(recordLoadTime(title, counter));
    }
  };
  // Runs once, so the value of skipMetrics at mount decides; a later change has no effect.
  useEffect(() => {
    if (!skipMetrics) {
      report("Start time", "initialLoad");
      Telemetry.end(["start:channel_screen"]);
    }
  }, []);
  useEffect(() => report("Switch Team", "teamSwitch"), [teamId]);
  useEffect(() => report("Switch Channel", "channelSwitch"), [channelId]);
}
