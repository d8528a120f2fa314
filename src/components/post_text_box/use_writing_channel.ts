import { useState } from "react";
import { useSelector } from "@/components/store_hooks";
import { useAppEvent } from "@/components/use_app_event";
import { getCurrentChannelId } from "@/selectors/common";

interface Choice {
  id: string;
  previousId: string;
}

interface WritingChannel {
  channelId: string;
  /** Another record each time that the user has chosen this channel. */
  choice: Choice | undefined;
}

/**
 * The current channel or, from the moment in which the user has chosen it in the drawer, the next one: who goes on
 * typing at once loses nothing.
 */
export function useWritingChannel(): WritingChannel {
  const currentId = useSelector(getCurrentChannelId);
  const isLoading = useSelector((state) => state.views.channel.loading);
  const [choice, setChoice] = useState<Choice>();
  useAppEvent("switch_channel", ({ id }, previousId) => setChoice({ id, previousId }));
  useAppEvent("channel_visited", (id) => setChoice({ id, previousId: id }));
  const isOnItsWay = isLoading && choice?.previousId === currentId;
  if (choice && choice.id !== currentId && !isOnItsWay) {
    setChoice(undefined);
  }
  return { channelId: choice?.id ?? currentId, choice };
}
