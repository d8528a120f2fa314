import { useState } from "react";
import { visitChannel } from "@/actions/channels/channel_visits";
import type { AsyncOperation } from "@/actions/conventions";
import { alertErrorWithFallback } from "@/components/alert_host/error_alerts";
import { NO_CHANNEL } from "@/components/opening_failures";
import { useDispatch, useStore } from "@/components/store_hooks";
import { useFormatter } from "@/i18n/formatter_context";
import type { MessageDescriptor } from "@/i18n/message";
import type { ChannelRecord } from "@/model/types/channels";
import { getCurrentChannelId } from "@/selectors/common";
import { takeStep } from "@/utils/steps";

interface Visit {
  /** Finds, joins or creates the channel. */
  find: AsyncOperation<ChannelRecord>;
  /** Of the channel, for the user who is told that it can't be opened. */
  displayName: string;
  /** Says so when the server doesn't. */
  fallback?: MessageDescriptor;
  /** Covers the channel that the user is in until then. */
  coversPresent?: boolean;
}

/** Takes the user to a channel that has yet to be found, joined or created. Resolves to whether they are there now. */
export function useVisit(): { isUnderWay: boolean; visit: (visit: Visit) => Promise<boolean> } {
  const dispatch = useDispatch();
  const { getState } = useStore();
  const formatter = useFormatter();
  const [isUnderWay, setIsUnderWay] = useState(false);
  const visit = async ({ find, displayName, fallback = NO_CHANNEL, coversPresent }: Visit) => {
    setIsUnderWay(true);
    const way = takeStep();
    const { data, error } = await dispatch(visitChannel(find, coversPresent, way));
    // Whoever has gone on elsewhere isn't interrupted there.
    if (!data && !way.aborted) {
      alertErrorWithFallback(formatter, error, fallback, { displayName });
    }
    const isThere = data !== undefined && data.id === getCurrentChannelId(getState());
    // The screen that has led there stays as it is while it closes.
    setIsUnderWay(isThere);
    return isThere;
  };
  return { isUnderWay, visit };
}
