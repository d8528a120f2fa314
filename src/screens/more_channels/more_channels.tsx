import { useEffect, useState } from "react";
import { joinChannel } from "@/actions/channels/channel_members";
import { handleSelectChannel, setChannelDisplayName } from "@/actions/channels/channel_view";
import { getChannels, searchChannelsTemp } from "@/actions/channels/channels";
import { alertErrorWithFallback } from "@/components/alert_host/error_alerts";
import { useServerAnswers } from "@/components/autocomplete/use_server_answers";
import { ChannelListRow } from "@/components/custom_list/channel_list_row";
import { byNumber } from "@/components/custom_list/pages";
import { SearchableList } from "@/components/custom_list/searchable_list";
import { usePages } from "@/components/custom_list/use_pages";
import { Loading } from "@/components/loading";
import type { ScreenProps } from "@/components/navigator/screen_props";
import { useScreen, useScreenEvents } from "@/components/navigator/use_screen";
import { NO_CHANNEL } from "@/components/opening_failures";
import { ThemedStatusBar } from "@/components/screen_container/themed_status_bar";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { useFormatter } from "@/i18n/formatter_context";
import { AppEventEmitter } from "@/model/app_event_emitter";
import { General } from "@/model/constants/general";
import type { ChannelRecord } from "@/model/types/channels";
import { canCreateChannels } from "@/selectors/channel_permissions";
import { getOtherChannels } from "@/selectors/channels";
import { getCurrentTeamId, getCurrentUserId } from "@/selectors/common";

const CREATE = { id: "mobile.create_channel", defaultMessage: "Create" };

function findChannels(channels: readonly ChannelRecord[], term: string): readonly ChannelRecord[] {
  const wanted = term.toLowerCase();
  return channels.filter(({ name, display_name }) =>
    [name, display_name].some((text) => text.toLowerCase().includes(wanted)),
  );
}

/** The public channels of the team that the user may join. */
export function MoreChannels({ closeButton }: ScreenProps["MoreChannels"]) {
  const dispatch = useDispatch();
  const formatter = useFormatter();
  const { dismissModal, push, setButtons } = useScreen();
  const teamId = useSelector(getCurrentTeamId);
  const userId = useSelector(getCurrentUserId);
  const channels = useSelector((state) => getOtherChannels(state, false));
  const canCreate = useSelector((state) => canCreateChannels(state, General.OPEN_CHANNEL));
  const [isJoining, setIsJoining] = useState(false);
  const pages = usePages(
    byNumber((page) => dispatch(getChannels(teamId, page, General.CHANNELS_CHUNK_SIZE)), {
      skipsFailed: true,
    }),
  );
  const { term } = pages;
  // The server searches, too, though only channels that are known here are listed.
  useServerAnswers(
    term || undefined,
    (written) => searchChannelsTemp(teamId, written.toLowerCase()),
    General.SEARCH_TIMEOUT_MILLISECONDS,
  );

  useEffect(() => {
    setButtons({
      left: { id: "close-more-channels", icon: closeButton },
      right: canCreate ? { id: "create-pub-channel", title: CREATE, disabled: isJoining } : undefined,
    });
  }, [setButtons, closeButton, canCreate, isJoining]);
  useScreenEvents({
    barButtons: {
      "close-more-channels": () => void dismissModal(),
      "create-pub-channel": () =>
        push({
          screen: "CreateChannel",
          title: {
            id: "mobile.create_channel.public",
            defaultMessage: "New Public Channel",
          },
          animationType: "slide-up",
          passProps: { channelType: General.OPEN_CHANNEL },
        }),
    },
  });

  const join = async (channelId: string, { display_name: displayName }: ChannelRecord) => {
    setIsJoining(true);
    const { error } = await dispatch(joinChannel(userId, teamId, channelId));
    if (error) {
      alertErrorWithFallback(formatter, error, NO_CHANNEL, { displayName });
      setIsJoining(false);
      return;
    }
    dispatch(setChannelDisplayName(displayName));
    await dispatch(handleSelectChannel(channelId));
    AppEventEmitter.emit("close_channel_drawer");
    AppEventEmitter.emit("channel_visited", channelId);
    requestAnimationFrame(() => void dismissModal());
  };

  return (
    <>
      <ThemedStatusBar />
      {isJoining ? (
        <Loading />
      ) : (
        <SearchableList
          data={term === "" ? channels : findChannels(channels, term)}
          renderItem={(row) => <ChannelListRow {...row} />}
          onRowPress={join}
          pages={pages}
          loadingText={{ id: "mobile.loading_channels", defaultMessage: "Loading Channels..." }}
          noResultsText={
            term === ""
              ? { id: "more_channels.noMore", defaultMessage: "No more channels to join" }
              : undefined
          }
        />
      )}
    </>
  );
}
