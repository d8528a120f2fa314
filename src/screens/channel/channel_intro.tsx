/*
 * Draws what stands at the start of a channel: the people of a conversation with pictures and
 * names, then a title and paragraphs. The channel, its creator and the other members come from the
 * store, and their display names go to getIntroTexts, which picks the wording. The same list of
 * teammates supplies the name in the text and the rows of people, so both fill in together once
 * the profiles arrive. Pictures and names open the same profile through one shared tap guard.
 */
import { useState } from "react";
import { Pressable, Text, View } from "react-native";
import { BotBadge } from "@/components/profile_picture/bot_badge";
import { SpokenStatusOf } from "@/components/profile_picture/spoken_status";
import { UserAvatar } from "@/components/profile_picture/user_avatar";
import { showUserProfile } from "@/components/show_user_profile";
import { useSelector } from "@/components/store_hooks";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { Touchable } from "@/components/touchable";
import { UnseenText } from "@/components/unseen_text";
import { useTheme } from "@/components/use_theme";
import { useFormatter } from "@/i18n/formatter_context";
import {
  getUserIdFromChannelName,
  isDirectChannel,
  isGroupChannel,
  isOfTwo,
} from "@/model/channels/channel_utils";
import { displayUsername } from "@/model/people/user_utils";
import type { UserRecord } from "@/model/types/users";
import { getIntroTexts } from "@/screens/channel/channel_intro_texts";
import { makeGetChannel } from "@/selectors/channels";
import { getCurrentUserId, getUsers } from "@/selectors/common";
import { createIdsSelector } from "@/selectors/memoize";
import { getUser, makeGetProfilesInChannel } from "@/selectors/users";
import type { StoreState } from "@/state/types/store";
import { useTapGuard } from "@/utils/tap_guard";

/** Empty while the user is unknown. */
const getDisplayName = (user: UserRecord | undefined) => displayUsername(user, undefined, false);

/** The others in a conversation. */
function makeGetTeammates() {
  // Each call builds selectors of its own, so that the remembered result belongs to one component
  // and isn't pushed out by another that asks about a different channel.
  const getProfilesInChannel = makeGetProfilesInChannel();
  return createIdsSelector(
    [
      (state: StoreState, channelId: string) => state.entities.channels.channels[channelId],
      getProfilesInChannel,
      getCurrentUserId,
      getUsers,
    ],
    (channel, members, currentUserId, profiles) => {
      // With two people the other one is found through the channel's name, which holds the user
      // ids, so this branch doesn't depend on the member list. While the profile is missing the
      // result is an empty list, never a list with a gap in it.
      if (channel && isOfTwo(channel)) {
        const teammate = profiles[getUserIdFromChannelName(currentUserId, channel.name)];
        return teammate ? [teammate] : [];
      }
      // The user is left out: of members a, b and c, where b is signed in, a and c remain. This
      // branch also runs while the channel itself is unknown.
      return members.filter((user) => user.id !== currentUserId);
    },
  );
}

/** Stands above the first message of a channel. */
export function ChannelIntro({ channelId }: { channelId: string }) {
  const theme = useTheme();
  const styles = getStyles(theme);
  const formatter = useFormatter();
  // The function form of useState runs the factory on the first render only. Calling it directly
  // in the body would make a new selector each time and lose what the last one remembered.
  const [getChannel] = useState(() => makeGetChannel());
  const [getTeammates] = useState(() => makeGetTeammates());
  const channel = useSelector((state) => getChannel(state, { id: channelId }));
  const teammates = useSelector((state) => getTeammates(state, channelId));
  // Without a channel or a creator the lookup gets an empty id. The name then comes out empty, and
  // the texts switch to a sentence that mentions no founder.
  const creator = useSelector((state) => getUser(state, channel?.creator_id ?? ""));
  const openProfile = useTapGuard((userId: string) => showUserProfile(userId));
  // Placed after the hooks, which must run even while the channel is missing. From here on it is
  // defined.
  if (!channel) {
    return null;
  }
  // Only the first teammate is named in the text. A group may have several, but its paragraph has
  // no place for a name. With an empty list, teammates[0] is undefined and the name is empty.
  const { title, paragraphs } = getIntroTexts(
    channel,
    { teammate: getDisplayName(teammates[0]), creator: getDisplayName(creator) },
    formatter,
  );
  // The selector finds members for ordinary channels too, so they are dropped here. An empty list
  // hides both rows below, the pictures and the names.
  const shown = isDirectChannel(channel) || isGroupChannel(channel) ? teammates : [];
  return (
    <View style={styles.intro}>
      {shown.length > 0 && (
        <View style={styles.people}>
          {shown.map((user) => (
            <Touchable key={user.id} onPress={() => openProfile(user.id)} style={styles.picture}>
              <UnseenText text={getDisplayName(user)} />
              <UserAvatar userId={user.id} size={64} statusSize={25} />
              <SpokenStatusOf userId={user.id} />
            </Touchable>
          ))}
        </View>
      )}
      {shown.length > 0 && (
        <View style={styles.people}>
          {shown.map((user, place) => (
            <Pressable
              key={user.id}
              tabIndex={-1}
              onPress={() => openProfile(user.id)}
              style={styles.nameRow}
            >
              <Text style={styles.name}>{getDisplayName(user)}</Text>
              <BotBadge show={user.is_bot === true} theme={theme} />
              {place < shown.length - 1 && <Text style={styles.name}>, </Text>}
            </Pressable>
          ))}
        </View>
      )}
      {title && (
        <Text role="heading" aria-level={2} style={styles.title}>
          {title}
        </Text>
      )}
      {paragraphs.map((text, place) => (
        <Text key={place} style={[styles.text, place > 0 && styles.nextText]}>
          {text}
        </Text>
      ))}
    </View>
  );
}

/**
 * Names can shrink and a row is at most as wide as its parent, so a long name stays within the
 * screen while the rows wrap.
 */
const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  intro: { marginTop: 60, marginHorizontal: 12, marginBottom: 12 },
  people: { flexDirection: "row", flexWrap: "wrap", marginBottom: 12 },
  picture: { height: 67, marginRight: 12, marginBottom: 12 },
  nameRow: { flexDirection: "row", maxWidth: "100%" },
  name: { flexShrink: 1, fontSize: 15, fontWeight: "600", color: centerChannelColor },
  title: { marginBottom: 12, fontSize: 19, fontWeight: "600", color: centerChannelColor },
  text: { fontSize: 15, lineHeight: 22, color: changeOpacity(centerChannelColor, 0.8) },
  nextText: { marginTop: 12 },
}));
