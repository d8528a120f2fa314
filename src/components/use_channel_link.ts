import { handleSelectChannelByName } from "@/actions/channels/channel_view";
import { alertErrorWithFallback } from "@/components/alert_host/error_alerts";
import { NO_CHANNEL } from "@/components/opening_failures";
import { useDispatch, useStore } from "@/components/store_hooks";
import { useFormatter } from "@/i18n/formatter_context";
import { getCurrentChannelId } from "@/selectors/common";

interface ChannelAddress {
  teamName: string;
  channelName: string;
}

/**
 * Opens the channel that a link names. Resolves to whether the user is there now: they may have gone elsewhere
 * meanwhile, or it failed, which they are told.
 */
export function useChannelLink(): (address: ChannelAddress) => Promise<boolean> {
  const dispatch = useDispatch();
  const { getState } = useStore();
  const formatter = useFormatter();
  return async ({ teamName, channelName }) => {
    const { data, error } = await dispatch(handleSelectChannelByName(channelName, teamName));
    if (!data) {
      alertErrorWithFallback(formatter, error, NO_CHANNEL, { displayName: channelName });
    }
    return data?.id === getCurrentChannelId(getState());
  };
}
