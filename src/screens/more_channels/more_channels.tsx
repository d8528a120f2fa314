/*
 * Lists channels to join, enters the one that is pressed and offers to create a new one to those
 * who may. The server is asked page by page, or by term for a search. The rows themselves come
 * from the store's channels, narrowed down by the term and by the ids that the server found.
 */
import { useEffect } from "react";
import { enterChannel } from "@/actions/channels/channel_visits";
import { getChannels, searchChannels } from "@/actions/channels/channels";
import { ChannelListRow } from "@/components/custom_list/channel_list_row";
import { byNumber, inOnePage } from "@/components/custom_list/pages";
import { SearchableList } from "@/components/custom_list/searchable_list";
import { usePages } from "@/components/custom_list/use_pages";
import { Loading } from "@/components/loading";
import type { ScreenProps } from "@/components/navigator/screen_props";
import { useScreen, useScreenEvents } from "@/components/navigator/use_screen";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { useVisit } from "@/components/use_visit";
import { General } from "@/model/constants/general";
import type { ChannelRecord } from "@/model/types/channels";
import { canCreateChannels } from "@/selectors/channel_permissions";
import { getOtherChannels } from "@/selectors/channels";
import { getCurrentTeamId } from "@/selectors/common";

const CREATE = { id: "mobile.create_channel", defaultMessage: "Create" };

/**
 * Expects the text in lower case, as just the channel's names are lowered here: "Town" would not
 * match "town square".
 */
const hasText = ({ name, display_name }: ChannelRecord, text: string): boolean =>
  [name, display_name].some((own) => own.toLowerCase().includes(text));

/** The public channels of the team that the user may join. */
export function MoreChannels({ closeButton }: ScreenProps["MoreChannels"]) {
  const dispatch = useDispatch();
  const { dismissModal, push, setButtons } = useScreen();
  const teamId = useSelector(getCurrentTeamId);
  const channels = useSelector((state) => getOtherChannels(state, false));
  const canCreate = useSelector((state) => canCreateChannels(state, General.OPEN_CHANNEL));
  const { isUnderWay, visit } = useVisit();
  // Browsing fetches numbered pages of one chunk each; a search is a single request whose whole
  // result makes up one page.
  const pages = usePages(
    byNumber((page) => dispatch(getChannels(teamId, page, General.CHANNELS_CHUNK_SIZE))),
    (text) => inOnePage(() => dispatch(searchChannels(teamId, text))),
  );
  // Lowered for hasText; the search above is not given this value.
  const term = pages.term.toLowerCase();
  /** What was found for the term before says nothing of this one. */
  const foundIds = new Set(pages.status === "complete" ? pages.items.map(({ id }) => id) : []);

  // Without the permission the right side is undefined, so there is no create button. During a
  // visit it stays but is disabled.
  useEffect(() => {
    setButtons({
      left: { id: "close-more-channels", icon: closeButton },
      right: canCreate ? { id: "create-pub-channel", title: CREATE, disabled: isUnderWay } : undefined,
    });
  }, [setButtons, closeButton, canCreate, isUnderWay]);
  useScreenEvents({
    barButtons: {
      "close-more-channels": () => void dismissModal(),
      "create-pub-channel": () =>
        push({
          screen: "CreateChannel",
          title: { id: "mobile.create_channel.public", defaultMessage: "New Public Channel" },
          animationType: "slide-up",
          passProps: { channelType: General.OPEN_CHANNEL },
        }),
    },
  });

  const join = (channelId: string, { display_name: displayName }: ChannelRecord) =>
    void visit({ find: enterChannel(channelId), displayName });

  // The list gives way during a visit, so no second channel can be pressed. A channel is shown if
  // its names hold the term or the server found it, which keeps matches that the names alone don't
  // explain. An empty term lets every channel of the store's list pass. Found ids merely filter
  // that list, so a found channel missing from it does not appear.
  return isUnderWay ? (
    <Loading />
  ) : (
    <SearchableList
      data={channels.filter((channel) => hasText(channel, term) || foundIds.has(channel.id))}
      renderItem={(row) => <ChannelListRow {...row} />}
      onRowPress={join}
      pages={pages}
      loadingText={{ id: "mobile.loading_channels", defaultMessage: "Loading Channels..." }}
      noResultsText={
        term === "" ? { id: "more_channels.noMore", defaultMessage: "No more channels to join" } : undefined
      }
    />
  );
}
