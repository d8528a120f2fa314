/*
 * Builds the info screen of the current channel: a header, and below it rows that open other
 * screens, switch a setting or lead out of the channel. Details go from the store through
 * getChannelDetails into useChannelExits, which hands back either the live ones or the copy held
 * while the user is leaving, and the rows are chosen from what it returns. Effects ask for the
 * member count, the creator's profile and the header's emojis, which are not waited for.
 */
import { useEffect } from "react";
import { ScrollView, View } from "react-native";
import { shallowEqual } from "react-redux";
import { favoriteChannel, unfavoriteChannel } from "@/actions/channels/channel_changes";
import { getChannelStats } from "@/actions/channels/channel_members";
import { getMissingProfilesByIds } from "@/actions/people/missing_people";
import { getCustomEmojisInText } from "@/actions/posts/emojis";
import { clearPinnedPosts } from "@/actions/search/search";
import { Loading } from "@/components/loading";
import { useScreen } from "@/components/navigator/use_screen";
import { usePermalink } from "@/components/post_list/use_permalink";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { Surroundings } from "@/components/surroundings";
import { changeOpacity, makeStyleSheetFromTheme, tintGround } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { isDefault, isDirectChannel, isGroupChannel, isOutsideChannel } from "@/model/channels/channel_utils";
import { General } from "@/model/constants/general";
import type { ChannelType } from "@/model/types/channels";
import { type ChannelDetails, getChannelDetails } from "@/screens/channel_info/channel_details";
import { ChannelInfoHeader } from "@/screens/channel_info/channel_info_header";
import { ChannelInfoRow } from "@/screens/channel_info/channel_info_row";
import { SharePresenceRow } from "@/screens/channel_info/share_presence_row";
import { useChannelExits } from "@/screens/channel_info/use_channel_exits";

/** Of what can't be undone with another tap. */
const WARNING = "#CA3B27";

/**
 * These texts serve both as the label of a row and as the title of the screen it opens, so the two
 * agree.
 */
const ADD_MEMBERS = { id: "channel_header.addMembers", defaultMessage: "Add Members" };
const MANAGE_MEMBERS = { id: "channel_header.manageMembers", defaultMessage: "Manage Members" };
const VIEW_MEMBERS = { id: "channel_header.viewMembers", defaultMessage: "View Members" };
const PINNED_POSTS = { id: "channel_header.pinnedPosts", defaultMessage: "Pinned Posts" };
/**
 * A type without an entry here yields undefined, and then the screen has no closing row. That is
 * how ordinary channels come to offer leaving but not closing.
 */
const CLOSE_BY_TYPE: Partial<Record<ChannelType, { id: string; defaultMessage: string }>> = {
  [General.DM_CHANNEL]: { id: "mobile.channel_list.closeDM", defaultMessage: "Close Direct Message" },
  [General.GM_CHANNEL]: { id: "mobile.channel_list.closeGM", defaultMessage: "Close Group Message" },
  [General.OUTSIDE_CHANNEL]: { id: "mobile.channel_list.closeOM", defaultMessage: "Close Outside Message" },
};

/** Tells about the current channel, and offers what can be done with it. */
export function ChannelInfo() {
  // getChannelDetails makes a new object on each call. Without shallowEqual every change in the
  // store would render the screen again, even one that touches none of these fields.
  const details = useSelector(getChannelDetails, shallowEqual);
  // The split lets the inner component call its hooks with details that are surely there. The copy
  // held during an exit lives in there too, so it lasts only as long as some channel is current.
  return details && <CurrentChannelInfo details={details} />;
}

function CurrentChannelInfo({ details: current }: { details: ChannelDetails }) {
  const dispatch = useDispatch();
  const { push } = useScreen();
  const styles = getStyles(useTheme());
  const openPermalink = usePermalink();
  // From here on only the returned details count. Reading current instead would make the rows and
  // effects jump to whichever channel becomes current while the user is on the way out.
  const { details, isArchiving, leave, archive, closeConversation } = useChannelExits(current);
  const { channel, memberCount, isFavorite, canManageMembers } = details;
  const { id, type, header, creator_id } = channel;
  // Keyed by the id, so the count is asked for at opening and again if the screen comes to show
  // another channel.
  useEffect(() => {
    void dispatch(getChannelStats(id));
  }, [dispatch, id]);
  useEffect(() => {
    if (creator_id) {
      void dispatch(getMissingProfilesByIds([creator_id]));
    }
  }, [dispatch, creator_id]);
  // A changed header may bring in emojis that have not been asked for, so the text itself is the
  // dependency.
  useEffect(() => {
    void dispatch(getCustomEmojisInText(header));
  }, [dispatch, header]);

  // A delete_at of 0 means that the channel is not archived. An archived one keeps the rows for
  // members, leaving and closing, but loses favorite, presence, pinned posts, adding and
  // archiving.
  const isOpen = channel.delete_at === 0;
  const isConversation = isDirectChannel(channel) || isGroupChannel(channel) || isOutsideChannel(channel);
  // Not the opposite of isConversation: a group conversation is true for both, since it has a
  // member list and yet is closed, not left. A direct one is a conversation without such a list.
  const hasMembers = !isDirectChannel(channel) && !isOutsideChannel(channel);
  // The archive row depends on this as well, so the default channel offers neither leaving nor
  // archiving, even to those whose canArchive is true.
  const canLeave = !isConversation && !isDefault(channel);
  const closing = CLOSE_BY_TYPE[type];
  // Both labels lead to the same ChannelMembers screen, which works out for itself whether anybody
  // can be removed.
  const members = canManageMembers ? MANAGE_MEMBERS : VIEW_MEMBERS;
  const openPinnedPosts = () => {
    // Comes before the push, so that the pinned posts screen mounts after the clearing and not
    // ahead of it.
    dispatch(clearPinnedPosts(id));
    push({
      screen: "PinnedPosts",
      title: PINNED_POSTS,
      passProps: { currentChannelId: id },
    });
  };
  // Has to stay below the hooks, because React needs the same ones in every render. With the rows
  // gone, no second way out can be tapped while archiving runs.
  if (isArchiving) {
    return <Loading />;
  }
  return (
    <ScrollView style={styles.page} contentContainerStyle={styles.content}>
      <Surroundings onPermalinkPress={openPermalink}>
        <ChannelInfoHeader {...details} />
      </Surroundings>
      <View style={styles.block}>
        {isOpen && (
          <ChannelInfoRow
            label={{ id: "mobile.routes.channelInfo.favorite", defaultMessage: "Favorite" }}
            icon="star-o"
            isOn={isFavorite}
            onPress={() => void dispatch(isFavorite ? unfavoriteChannel(id) : favoriteChannel(id))}
          />
        )}
        {isOpen && isOutsideChannel(channel) && <SharePresenceRow accessRule={details.accessRule} />}
        {isOpen && <ChannelInfoRow label={PINNED_POSTS} icon="thumb-tack" onPress={openPinnedPosts} />}
        {hasMembers && (
          <ChannelInfoRow
            label={members}
            icon="users"
            detail={memberCount}
            onPress={() => push({ screen: "ChannelMembers", title: members })}
          />
        )}
        {isOpen && canManageMembers && (
          <ChannelInfoRow
            label={ADD_MEMBERS}
            icon="user-plus"
            onPress={() => push({ screen: "ChannelAddMembers", title: ADD_MEMBERS })}
          />
        )}
        {canLeave && (
          <ChannelInfoRow
            label={{ id: "navbar.leave", defaultMessage: "Leave Channel" }}
            icon="sign-out"
            onPress={leave}
          />
        )}
      </View>
      {isOpen && canLeave && details.canArchive && (
        <View style={styles.block}>
          <ChannelInfoRow
            label={{ id: "mobile.routes.channelInfo.delete_channel", defaultMessage: "Archive Channel" }}
            icon="archive"
            color={WARNING}
            onPress={archive}
          />
        </View>
      )}
      {closing && (
        <View style={styles.block}>
          <ChannelInfoRow label={closing} icon="times" color={WARNING} onPress={closeConversation} />
        </View>
      )}
    </ScrollView>
  );
}

/**
 * A row draws only the line above itself, so the block adds the one below its last row.
 */
const getStyles = makeStyleSheetFromTheme(({ centerChannelBg, centerChannelColor }) => ({
  page: { flex: 1, backgroundColor: tintGround(centerChannelColor) },
  content: { paddingBottom: 40, gap: 40 },
  block: {
    borderBottomWidth: 1,
    borderBottomColor: changeOpacity(centerChannelColor, 0.1),
    backgroundColor: centerChannelBg,
  },
}));
