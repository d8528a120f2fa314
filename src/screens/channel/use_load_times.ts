import { useEffect } from "react";
import { useDispatch, useSelector } from "react-redux";
import { recordLoadTime } from "@/actions/session/app";
import { type LoadTimeCounter, LoadTimeCounters } from "@/client/analytics";
import { getCurrentChannelId, getCurrentTeamId } from "@/selectors/common";
import type { Dispatch } from "@/state/types/actions";
import { Telemetry } from "@/utils/telemetry";

/** Reports how long the app took to get here, and takes to show another team or channel. */
export function useLoadTimes(skipMetrics: boolean): void {
  const dispatch = useDispatch<Dispatch>();
  const teamId = useSelector(getCurrentTeamId);
  const channelId = useSelector(getCurrentChannelId);
  const report = (title: string, counter: LoadTimeCounter) => {
    if (LoadTimeCounters[counter] !== 0) {
      dispatch(recordLoadTime(title, counter));
    }
  };
  useEffect(() => {
    if (!skipMetrics) {
      report("Start time", "initialLoad");
      Telemetry.end(["start:channel_screen"]);
    }
  }, []);
  useEffect(() => report("Switch Team", "teamSwitch"), [teamId]);
  useEffect(() => report("Switch Channel", "channelSwitch"), [channelId]);
}
