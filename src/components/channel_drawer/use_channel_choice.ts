/*
 * Turns a pick in the drawer into a switch to a channel or a visit to one that has to be found or
 * entered first. Both ways close the drawer before anything else is loaded. The switch is measured
 * and dispatched later, while the visit gets an action and a fallback that fit the channel's type.
 */
import { enterChannel, goToChannel } from "@/actions/channels/channel_visits";
import { makeDirectChannel, makeOutsideChannel } from "@/actions/channels/conversation_view";
import { LoadTimeCounters } from "@/client/analytics";
import type { ChosenChannel, SelectChannel } from "@/components/channel_drawer/channel_item";
import { NO_CHANNEL, NO_DIRECT_CHANNEL, NO_OUTSIDE_CHANNEL } from "@/components/opening_failures";
import { useDispatch, useStore } from "@/components/store_hooks";
import { useVisit } from "@/components/use_visit";
import { General } from "@/model/constants/general";
import { Telemetry } from "@/utils/telemetry";

/**
 * Only prepares the action and doesn't dispatch it. Types without a case of their own, such as
 * open channels, are entered by id.
 */
function getWay({ id, type }: ChosenChannel) {
  switch (type) {
    case General.DM_CHANNEL:
      return { find: makeDirectChannel(id), fallback: NO_DIRECT_CHANNEL };
    case General.OUTSIDE_CHANNEL:
      return { find: makeOutsideChannel(id), fallback: NO_OUTSIDE_CHANNEL };
    default:
      return { find: enterChannel(id), fallback: NO_CHANNEL };
  }
}

/** What happens when the user picks something in the drawer. */
export function useChannelChoice(closeDrawer: () => void): {
  selectChannel: SelectChannel;
  joinChannel: SelectChannel;
} {
  const dispatch = useDispatch();
  const { getState } = useStore();
  const { visit } = useVisit();
  return {
    selectChannel(channel, currentChannelId) {
      if (channel.id !== currentChannelId) {
        // The key alone decides: a channel whose entry is empty still counts as loaded.
        const isHeld = Object.hasOwn(getState().entities.posts.postsInChannel, channel.id);
        Telemetry.reset();
        Telemetry.start([isHeld ? "channel:switch_loaded" : "channel:switch_initial"]);
      }
      // Unlike the reset above, this and the closing are measured for the current channel too.
      LoadTimeCounters.channelSwitch = Date.now();
      Telemetry.start(["channel:close_drawer"]);
      closeDrawer();
      // The drawer has begun to move by then, which goes on without us.
      requestAnimationFrame(() => setTimeout(() => dispatch(goToChannel(channel))));
    },
    joinChannel(channel) {
      closeDrawer();
      void visit({ ...getWay(channel), displayName: channel.display_name, coversPresent: true });
    },
  };
}
