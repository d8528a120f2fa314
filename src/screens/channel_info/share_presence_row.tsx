import { useState } from "react";
import { updateChatAccessRulePresence } from "@/actions/people/chat_access_rules";
import { alertError } from "@/components/alert_host/error_alerts";
import { useDispatch } from "@/components/store_hooks";
import type { ChatAccessRuleRecord } from "@/model/types/vendor";
import { ChannelInfoRow } from "@/screens/channel_info/channel_info_row";

const LABEL = { id: "mobile.routes.channelInfo.sharePresence", defaultMessage: "Share Presence" };

/** Decides whether somebody outside sees that the user is there. Without a rule for them there is nothing to set. */
export function SharePresenceRow({ accessRule }: { accessRule?: ChatAccessRuleRecord }) {
  const dispatch = useDispatch();
  /** Until the server has answered. */
  const [wanted, setWanted] = useState<boolean>();
  // Some servers send the number as a text.
  const isShared = wanted ?? Number(accessRule?.presence) === 1;
  const toggle = async () => {
    const next = !isShared;
    setWanted(next);
    const change = { id: accessRule?.id, presence: next ? "1" : "0" } as const;
    const { error } = await dispatch(updateChatAccessRulePresence(change));
    // The user may want something else by now.
    setWanted((latest) => (latest === next ? undefined : latest));
    if (error) {
      alertError(LABEL, error);
    }
  };
  return <ChannelInfoRow label={LABEL} isOn={isShared} disabled={!accessRule?.id} onPress={toggle} />;
}
