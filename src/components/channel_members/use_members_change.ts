/*
 * Holds what the screens that change a channel's members have in common: the choice of people, the
 * button in the bar and the request with its outcome. The button leads to ask, which turns away an
 * empty choice and puts the question if there is one, and then to run. That one closes the screen
 * when everybody went through, or else leaves the failed ones chosen for another try.
 */
import { useEffect, useState } from "react";
import type { handleAddChannelMembers } from "@/actions/channels/channel_members";
import { Alert } from "@/components/alert_host/alert";
import { alertError } from "@/components/alert_host/error_alerts";
import { type Choice, useChoice } from "@/components/custom_list/use_choice";
import { useScreen, useScreenEvents } from "@/components/navigator/use_screen";
import { useDispatch } from "@/components/store_hooks";
import type { MessageDescriptor } from "@/i18n/message";

interface MembersChange {
  channelId: string;
  buttonId: string;
  buttonTitle: MessageDescriptor;
  isAllowed: boolean;
  /** Of all that it asks and says. */
  title: MessageDescriptor;
  nobodyChosen: MessageDescriptor;
  /** Asked first, if there is one. */
  question?: MessageDescriptor;
  /**
   * Has to give one result for each id and in the same order, because run matches them by
   * position.
   */
  change: typeof handleAddChannelMembers;
}

/** Lets the user choose people and, with a button in the bar, add them to a channel or take them out of it. */
export function useMembersChange({
  channelId,
  buttonId,
  buttonTitle,
  isAllowed,
  title,
  nobodyChosen,
  question,
  change,
}: MembersChange): { choice: Choice; isChanging: boolean } {
  const dispatch = useDispatch();
  const { pop, setButtons } = useScreen();
  const choice = useChoice();
  const [isChanging, setIsChanging] = useState(false);

  // Goes by whether the choice was touched, not by its size. Someone who chose a person and took
  // them out again can still press the button and is told that nobody is chosen.
  const disabled = !choice.isTouched || isChanging;
  // The titles are compared by identity here, so a caller should pass a constant; a new object at
  // each render would set the button every time.
  useEffect(() => {
    setButtons({ right: isAllowed ? { id: buttonId, title: buttonTitle, disabled } : undefined });
  }, [setButtons, isAllowed, buttonId, buttonTitle, disabled]);

  const run = async () => {
    setIsChanging(true);
    // A copy fixes the order that the results are matched against, whatever happens to the choice
    // meanwhile.
    const userIds = [...choice.ids];
    const results = await dispatch(change(channelId, userIds));
    // The first error speaks for all of them. If the second of three people fails, the first and
    // third leave the choice and the second stays.
    const failed = results.find(({ error }) => error);
    if (!failed) {
      // isChanging stays true here, which keeps the button disabled while the screen goes away.
      void pop();
      return;
    }
    // Another try is for the others alone.
    choice.remove(...userIds.filter((_, place) => !results[place]?.error));
    setIsChanging(false);
    alertError(title, failed.error);
  };
  const ask = () => {
    if (choice.ids.size === 0) {
      Alert.alert(title, nobodyChosen);
    } else if (question) {
      Alert.alert(title, question, [
        { text: { id: "mobile.channel_list.alertNo", defaultMessage: "No" } },
        {
          text: { id: "mobile.channel_list.alertYes", defaultMessage: "Yes" },
          onPress: () => void run(),
        },
      ]);
    } else {
      void run();
    }
  };
  useScreenEvents({ barButtons: { [buttonId]: ask } });
  return { choice, isChanging };
}
