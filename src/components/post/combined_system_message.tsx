/*
 * Turns the combined join and leave activity of a post into short sentences, one below the other.
 * An effect asks for the profiles of the people involved, the selector delivers those found in the
 * store, and `getActivitySentences` builds the sentences from them, so names can fill in on a
 * later render. Sentences with up to two names are formatted here as Markdown, and longer ones go
 * to `LastUsersMessage`.
 */
import { useEffect, useState } from "react";
import { StyleSheet, type TextStyle, View } from "react-native";
import { getMissingProfilesByIds, getMissingProfilesByUsernames } from "@/actions/people/missing_people";
import { Markdown } from "@/components/markdown/markdown";
import { LastUsersMessage } from "@/components/post/last_users_message";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { useFormatter } from "@/i18n/formatter_context";
import { toInnerText } from "@/i18n/inner_text";
import { type ActivitySentence, getActivitySentences } from "@/model/posts/activity_sentences";
import { ACTIVITY_TEXTS } from "@/model/posts/activity_texts";
import type { UserActivityData } from "@/model/types/posts";
import { getCurrentUser } from "@/selectors/common";
import { showsJoinLeave } from "@/selectors/posts";
import { makeGetProfilesByIdsAndUsernames } from "@/selectors/users";

interface CombinedSystemMessageProps {
  activity: UserActivityData;
  textStyle: TextStyle;
}

/** Who came and who went, in a few sentences. */
export function CombinedSystemMessage({ activity, textStyle }: CombinedSystemMessageProps) {
  const { allUserIds, allUsernames } = activity;
  const dispatch = useDispatch();
  const { formatMessage, locale } = useFormatter();
  // `useState` takes the factory as its initializer, so this instance makes its own selector on
  // mount and keeps it. Calling the factory in the body would make a new selector on each render.
  const [getProfiles] = useState(makeGetProfilesByIdsAndUsernames);
  const profiles = useSelector((state) => getProfiles(state, activity));
  const currentUser = useSelector(getCurrentUser);
  const showJoinLeave = useSelector(showsJoinLeave);

  // Runs again when either list is a new array, even one with equal contents, since React compares
  // dependencies by identity.
  useEffect(() => {
    void dispatch(getMissingProfilesByIds(allUserIds));
    void dispatch(getMissingProfilesByUsernames(allUsernames));
  }, [allUserIds, allUsernames, dispatch]);

  const you = formatMessage({ id: "combined_system_message.you", defaultMessage: "You" });
  const sentences = getActivitySentences(activity, {
    userId: currentUser?.id ?? "",
    username: currentUser?.username ?? "",
    you,
    innerYou: toInnerText(locale, you),
    someone: formatMessage({ id: "channel_loader.someone", defaultMessage: "Someone" }),
    profiles,
    showJoinLeave,
  });
  // Two names take the "two" form even if the reader is one of them; `isAboutReader` matters only
  // for a single name. For ["ann"] and a sentence not about the reader, the form is "one" and
  // `secondUser` stays "".
  const format = ({ change, names, actor, isAboutReader }: ActivitySentence) => {
    const form = names.length === 2 ? "two" : isAboutReader ? "one_you" : "one";
    const [firstUser = "", secondUser = ""] = names;
    return formatMessage({ id: ACTIVITY_TEXTS[change][form] }, { firstUser, secondUser, actor });
  };
  return (
    <View style={styles.sentences}>
      {sentences.map((sentence) =>
        sentence.names.length > 2 ? (
          <LastUsersMessage key={sentence.id} {...sentence} style={textStyle} />
        ) : (
          <Markdown key={sentence.id} value={format(sentence)} baseTextStyle={textStyle} />
        ),
      )}
    </View>
  );
}

const styles = StyleSheet.create({ sentences: { gap: 4 } });
