/*
 * Renders a sentence about people a message mentioned who are outside the channel, with a
 * pressable link that adds them, and a second sentence for those outside the channel's groups. The
 * lists in `users` pass through `toTexts` first, so the sentences and the press handler work on
 * plain arrays of strings. A press starts one request per user id and dispatches the removal of
 * the post without waiting for the answers. The outcome of a request comes later: an alert on an
 * error, or, when the post belongs to a thread, an ephemeral post there.
 */
import { Fragment } from "react";
import { Text, type TextStyle } from "react-native";
import { addChannelMember } from "@/actions/channels/channel_members";
import { removePost, sendAddToChannelEphemeralPost } from "@/actions/posts/posts";
import { alertError } from "@/components/alert_host/error_alerts";
import { LocalizedText } from "@/components/localized_text";
import { AtMention } from "@/components/markdown/at_mention";
import { getMarkdownTextStyles } from "@/components/markdown/markdown_styles";
import { useDispatch, useSelector, useStore } from "@/components/store_hooks";
import { useTheme } from "@/components/use_theme";
import { useFormatter } from "@/i18n/formatter_context";
import { t } from "@/i18n/message";
import { General } from "@/model/constants/general";
import type { PostRecord, UsersNotInChannel } from "@/model/types/posts";
import { PressableText } from "@/platform/views/pressable_text";
import { textRun } from "@/platform/views/text_run";
import { getAllChannels, getCurrentUser } from "@/selectors/common";
import { useTapGuard } from "@/utils/tap_guard";
import { toName } from "@/utils/visible_text";

/** Integrations write such lists, too, and not always as lists. */
const toTexts = (list: unknown): string[] =>
  Array.isArray(list) ? list.filter((entry) => typeof entry === "string").map(toName) : [];

interface NamesProps {
  usernames: readonly string[];
  textStyle: TextStyle;
}

function Names({ usernames, textStyle }: NamesProps) {
  const mentionStyle = getMarkdownTextStyles(useTheme()).mention;
  // The separator stands before a name and depends on its place. For ["ann", "bob", "cy"], place 1
  // is less than 2 and gets ", ", while place 2 is the last and gets " and ". With two names,
  // place 1 is already the last, so they are joined by " and " alone. The username is the React
  // key, so it has to be unique within the list.
  return usernames.map((username, place) => (
    <Fragment key={username}>
      {place > 0 &&
        (place < usernames.length - 1 ? (
          textRun(", ")
        ) : (
          <LocalizedText id="post_body.check_for_out_of_channel_mentions.link.and" defaultMessage=" and " />
        ))}
      <AtMention mentionName={username} mentionStyle={mentionStyle} textStyle={textStyle} />
    </Fragment>
  ));
}

interface AddChannelMemberPromptProps {
  post: PostRecord;
  users: UsersNotInChannel;
  textStyle: TextStyle;
}

/** Names the people whom a message has mentioned and who can't read it, and offers to add them to the channel. */
export function AddChannelMemberPrompt({ post, users, textStyle }: AddChannelMemberPromptProps) {
  const dispatch = useDispatch();
  const { getState } = useStore();
  const { formatMessage } = useFormatter();
  const linkStyle = getMarkdownTextStyles(useTheme()).link;
  // `??` falls back on null or undefined only. An empty `not_in_channel_user_ids` therefore stays
  // empty and does not bring in `user_ids`.
  const userIds = toTexts(users.not_in_channel_user_ids ?? users.user_ids);
  // `addAll` pairs these names with `userIds` by position, so both lists must keep the same order.
  const usernames = toTexts(users.not_in_channel_usernames ?? users.usernames);
  const groupless = toTexts(users.not_in_groups_usernames);
  // A channel that the store doesn't hold gives undefined here, which selects the wording for
  // public channels.
  const isPrivate = useSelector(
    (state) => getAllChannels(state)[post.channel_id]?.type === General.PRIVATE_CHANNEL,
  );

  // Failure is read from the `error` field of the dispatched action's result. Success outside a
  // thread shows nothing from here, because an empty `root_id` skips the second branch.
  const add = async (userId: string, addedUsername: string) => {
    const { channel_id, root_id } = post;
    const { error } = await dispatch(addChannelMember(channel_id, userId));
    // Read through `getState` after the request has been answered, so it is the user of that
    // moment and not the one captured at render.
    const currentUser = getCurrentUser(getState());
    if (error) {
      alertError(`@${addedUsername}`, error);
    } else if (root_id && currentUser) {
      const text = formatMessage(
        {
          id: "api.channel.add_member.added",
          defaultMessage: "{addedUsername} added to the channel by {username}.",
        },
        { username: currentUser.username, addedUsername },
      );
      dispatch(sendAddToChannelEphemeralPost(currentUser, addedUsername, text, channel_id, root_id));
    }
  };
  const addAll = useTapGuard(() => {
    // `void` leaves the promises unawaited, so the requests run side by side and the post is
    // removed before they are answered. Where there are fewer names than ids, the surplus ids are
    // still added, with "" as their name.
    userIds.forEach((userId, place) => void add(userId, usernames[place] ?? ""));
    dispatch(removePost(post));
  });
  // Either list may be empty, and its sentence is then left out whole. The space before the second
  // sentence appears only if the first one is drawn. The link stands in the first sentence alone,
  // so people outside the groups are named but not offered for adding.
  return (
    <Text style={textStyle}>
      {usernames.length > 0 && (
        <>
          <Names usernames={usernames} textStyle={textStyle} />{" "}
          <LocalizedText
            id={
              usernames.length === 1
                ? t("post_body.check_for_out_of_channel_mentions.message.one")
                : t("post_body.check_for_out_of_channel_mentions.message.multiple")
            }
          />
          <PressableText style={linkStyle} onPress={addAll}>
            <LocalizedText
              id={
                isPrivate
                  ? t("post_body.check_for_out_of_channel_mentions.link.private")
                  : t("post_body.check_for_out_of_channel_mentions.link.public")
              }
            />
          </PressableText>
          <LocalizedText id="post_body.check_for_out_of_channel_mentions.message_last" />
        </>
      )}
      {groupless.length > 0 && (
        <>
          {usernames.length > 0 && " "}
          <Names usernames={groupless} textStyle={textStyle} />{" "}
          <LocalizedText id="post_body.check_for_out_of_channel_groups_mentions.message" />
        </>
      )}
    </Text>
  );
}
