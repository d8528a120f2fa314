import { useRef } from "react";
import { joinChannel as joinTeamChannel } from "@/actions/channels/channel_members";
import { setChannelLoading } from "@/actions/channels/channel_view";
import { makeDirectChannel, makeOutsideChannel } from "@/actions/channels/conversation_view";
import { LoadTimeCounters } from "@/client/analytics";
import { Vadivi4 } from "@/client/vadivi4";
import { alertErrorWithFallback } from "@/components/alert_host/error_alerts";
import type { ChosenChannel, SelectChannel } from "@/components/channel_drawer/channel_item";
import { NO_CHANNEL, NO_DIRECT_CHANNEL, NO_OUTSIDE_CHANNEL } from "@/components/opening_failures";
import { useDispatch, useStore } from "@/components/store_hooks";
import { useFormatter } from "@/i18n/formatter_context";
import type { MessageDescriptor } from "@/i18n/message";
import { AppEventEmitter } from "@/model/app_event_emitter";
import { General } from "@/model/constants/general";
import type { ChannelRecord } from "@/model/types/channels";
import { getCurrentChannelId, getCurrentTeamId, getCurrentUserId } from "@/selectors/common";
import type { ActionResult } from "@/state/types/actions";
import { Telemetry } from "@/utils/telemetry";

/** Lets the drawer glide away before a channel is joined. */
const JOIN_DELAY_MS = 200;

const failures: Partial<Record<ChosenChannel["type"], MessageDescriptor>> = {
  [General.DM_CHANNEL]: NO_DIRECT_CHANNEL,
  [General.OUTSIDE_CHANNEL]: NO_OUTSIDE_CHANNEL,
};

/** What happens when the user picks something in the drawer. The channel screen makes the switch itself. */
export function useChannelChoice(closeDrawer: () => void): {
  selectChannel: SelectChannel;
  joinChannel: SelectChannel;
} {
  const dispatch = useDispatch();
  const { getState } = useStore();
  const formatter = useFormatter();
  const lastChoice = useRef<ChosenChannel>(undefined);

  const startClock = (channelId: string, currentChannelId: string) => {
    if (channelId !== currentChannelId) {
      const isHeld = Object.hasOwn(getState().entities.posts.postsInChannel, channelId);
      Telemetry.reset();
      Telemetry.start([isHeld ? "channel:switch_loaded" : "channel:switch_initial"]);
    }
    LoadTimeCounters.channelSwitch = Date.now();
  };
  const closeFor = (channel: ChosenChannel, currentChannelId: string) => {
    lastChoice.current = channel;
    closeDrawer();
    dispatch(setChannelLoading(channel.id !== currentChannelId));
  };

  const open = async ({ id, type }: ChosenChannel): Promise<ActionResult<Pick<ChannelRecord, "id">>> => {
    if (type === General.DM_CHANNEL) {
      return dispatch(makeDirectChannel(id, false));
    }
    if (type === General.OUTSIDE_CHANNEL) {
      return dispatch(makeOutsideChannel(id, false));
    }
    const state = getState();
    const { data, error } = await dispatch(
      joinTeamChannel(getCurrentUserId(state), getCurrentTeamId(state), id),
    );
    return data ? { data: data.channel } : { error };
  };

  return {
    selectChannel(channel, currentChannelId) {
      startClock(channel.id, currentChannelId);
      Telemetry.start(["channel:close_drawer"]);
      closeFor(channel, currentChannelId);
      AppEventEmitter.emit("switch_channel", channel, currentChannelId);
    },
    joinChannel(channel, currentChannelId) {
      const session = Vadivi4.sessionSignal;
      closeFor(channel, currentChannelId);
      setTimeout(async () => {
        const { data, error } = await open(channel);
        if (session.aborted) {
          return;
        }
        if (!data) {
          const message = failures[channel.type] ?? NO_CHANNEL;
          alertErrorWithFallback(formatter, error, message, { displayName: channel.display_name });
        }
        // While the server took its time, the user may have gone elsewhere, or be about to.
        if (lastChoice.current !== channel || getCurrentChannelId(getState()) !== currentChannelId) {
          return;
        }
        if (data) {
          requestAnimationFrame(() => {
            startClock(data.id, currentChannelId);
            AppEventEmitter.emit("switch_channel", data, currentChannelId);
          });
        } else {
          dispatch(setChannelLoading(false));
        }
      }, JOIN_DELAY_MS);
    },
  };
}
