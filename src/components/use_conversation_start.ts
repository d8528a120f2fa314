import { useState } from "react";
import { setChannelDisplayName } from "@/actions/channels/channel_view";
import type { AsyncOperation } from "@/actions/conventions";
import { alertErrorWithFallback } from "@/components/alert_host/error_alerts";
import { closeScreensAbove } from "@/components/navigator/close_screens_above";
import { useDispatch } from "@/components/store_hooks";
import { useFormatter } from "@/i18n/formatter_context";
import type { MessageDescriptor } from "@/i18n/message";
import { AppEventEmitter } from "@/model/app_event_emitter";
import type { ChannelRecord } from "@/model/types/channels";

interface Start {
  /** Of the conversation; the channel screen shows it while that is still opening. */
  displayName: string;
  open: AsyncOperation<ChannelRecord>;
  /** Says what failed when the server doesn't. */
  fallback: MessageDescriptor;
}

interface ConversationStart {
  isStarting: boolean;
  start: (start: Start) => Promise<void>;
}

/** Opens a conversation, and uncovers it. One that can't be opened leaves everything as it was. */
export function useConversationStart(): ConversationStart {
  const dispatch = useDispatch();
  const formatter = useFormatter();
  const [isStarting, setIsStarting] = useState(false);
  const start = async ({ displayName, open, fallback }: Start) => {
    if (isStarting) {
      return;
    }
    setIsStarting(true);
    dispatch(setChannelDisplayName(displayName));
    const { data, error } = await dispatch(open);
    if (!data) {
      dispatch(setChannelDisplayName(""));
      alertErrorWithFallback(formatter, error, fallback, { displayName });
      setIsStarting(false);
      return;
    }
    AppEventEmitter.emit("close_channel_drawer");
    AppEventEmitter.emit("channel_visited", data.id);
    requestAnimationFrame(() => void closeScreensAbove());
  };
  return { isStarting, start };
}
