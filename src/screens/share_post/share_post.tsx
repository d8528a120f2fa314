/*
 * Takes what another app has shared through to a sent post. The outer component listens for new
 * shares and gives each one a fresh inner component, which owns the text, the place and the
 * sender. The inner one reads the items, looks for an obstacle, and then shows a loading sign, the
 * reason why sharing is impossible, or the form. Sending waits for news of the terms of service
 * before it dispatches the post. Success, the close button, the back press and the crash alert all
 * finish in the same function, which acts only once.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { getMe } from "@/actions/people/users";
import { createSharedPostSender } from "@/actions/posts/shared_post";
import { getClientConfig } from "@/actions/session/server";
import { Vadivi4 } from "@/client/vadivi4";
import { Alert } from "@/components/alert_host/alert";
import { alertErrorWithFallback } from "@/components/alert_host/error_alerts";
import { PaperPlaneIcon } from "@/components/drawings";
import { ErrorBoundary } from "@/components/error_boundary";
import { ErrorLabel } from "@/components/error_label";
import { Loading } from "@/components/loading";
import type { ScreenProps } from "@/components/navigator/screen_props";
import { useScreen, useScreenEvents } from "@/components/navigator/use_screen";
import { SHARE_STYLE, ShareFrame } from "@/components/share_frame";
import { useDispatch, useSelector, useStore } from "@/components/store_hooks";
import { useFormatter } from "@/i18n/formatter_context";
import type { FilledMessage } from "@/i18n/message";
import { MAX_FILE_COUNT } from "@/model/constants/composer";
import { getAllowedServerMaxFileSize, getFormattedFileSize } from "@/model/files/file_utils";
import { shareBridge } from "@/platform/files/share_bridge";
import { ShareForm } from "@/screens/share_post/share_form";
import { useSharePlace } from "@/screens/share_post/use_share_place";
import { type SharedItems, useSharedItems } from "@/screens/share_post/use_shared_items";
import { getConfig } from "@/selectors/general";
import { shouldShowTermsOfService } from "@/selectors/users";

const NOT_SIGNED_IN = {
  id: "mobile.extension.authentication_required",
  defaultMessage: "Authentication required: Please first login using the app.",
};

/** Why these can't be shared. */
function findObstacle(
  { hasFailed, files, totalSize }: SharedItems,
  maxSize: number,
): FilledMessage | undefined {
  // The first obstacle found is the one shown, so the order matters. A failed read comes first
  // because the files and their total size are then incomplete, and the checks below would judge
  // only a part of them.
  if (hasFailed) {
    return {
      id: "mobile.extension.file_error",
      defaultMessage: "There was an error reading the file to be shared.\nPlease try again.",
    };
  }
  if (!Vadivi4.getToken()) {
    return NOT_SIGNED_IN;
  }
  // Exactly MAX_FILE_COUNT files still pass. The number in the message is plain text and doesn't
  // follow the constant.
  if (files.length > MAX_FILE_COUNT) {
    return {
      id: "mobile.extension.file_limit",
      defaultMessage: "Sharing is limited to a maximum of 50 files.",
    };
  }
  // The limit holds for all files together. With a limit of 50 MB, two files of 30 MB are refused
  // although each would fit, and a total that equals the limit passes.
  return totalSize > maxSize
    ? {
        id: "mobile.extension.max_file_size",
        defaultMessage: "File attachments shared in Velmora must be less than {size}.",
        values: { size: getFormattedFileSize({ size: maxSize }) },
      }
    : undefined;
}

/** Makes a post of what another app shares. What is shared next takes its place. */
export function SharePost(props: ScreenProps["SharePost"]) {
  const { popToRoot } = useScreen();
  const [number, setNumber] = useState(0);
  // Leaves the team or channel list, if one is open, and then changes the key of the inner
  // component from, say, 0 to 1. React unmounts the old share and mounts a new one, so no text,
  // place or sender is carried over.
  const startAnew = useEffectEvent(() => {
    void popToRoot();
    setNumber(number + 1);
  });
  // Subscribes once. What listen returns becomes the cleanup of the effect, and the effect event
  // lets the lasting listener see the current number.
  useEffect(() => shareBridge.listen(() => startAnew()), []);
  return <Share key={number} {...props} />;
}

/** The app may have opened with the share, and know of no terms of service that are newer than its last use. */
function useTermsNews(isSignedIn: boolean): () => Promise<boolean> {
  const dispatch = useDispatch();
  const { getState } = useStore();
  // Stays undefined without a session. Awaiting it then passes straight on to the check.
  const news = useRef<Promise<unknown>>(undefined);
  useEffect(() => {
    if (isSignedIn) {
      news.current = Promise.all([dispatch(getClientConfig()), dispatch(getMe())]);
    }
  }, []);
  return async () => {
    // The state is read only after both requests have settled, so that the check sees what they
    // brought. Reading it earlier would judge by the terms known at the start.
    await news.current;
    return shouldShowTermsOfService(getState());
  };
}

function Share({ onClose, onCrash }: ScreenProps["SharePost"]) {
  const dispatch = useDispatch();
  const formatter = useFormatter();
  const { push, setButtons, setStyle, setTitle } = useScreen();
  const maxSize = useSelector((state) => getAllowedServerMaxFileSize(getConfig(state)));
  const [text, setText] = useState("");
  const [isSending, setIsSending] = useState(false);
  // One sender lasts for the whole share, so a second attempt after an error and the final giveUp
  // reach the same one as the first attempt.
  const [sender] = useState(createSharedPostSender);
  // Fixed when the share begins. Compared with the token later on, it tells a session that has
  // ended from one that never was.
  const [wasSignedIn] = useState(() => Boolean(Vadivi4.getToken()));
  const { teamId, channelId, setTeamId, setChannelId } = useSharePlace(wasSignedIn);
  // A ref, because a send that is still waiting must see the change at once, even after this
  // component is gone.
  const hasEnded = useRef(false);
  const items = useSharedItems((read) => setText(read.text));
  const mustAgree = useTermsNews(wasSignedIn);
  const obstacle = items && findObstacle(items, maxSize);

  useEffect(
    () => () => {
      // A post that is still on its way must not close the share that has taken its place.
      hasEnded.current = true;
    },
    [],
  );
  // Several paths lead here, and a post may finish after the user has closed the share. The flag
  // makes every call after the first do nothing, so onClose isn't called twice.
  const end = () => {
    if (!hasEnded.current) {
      hasEnded.current = true;
      sender.giveUp();
      void shareBridge.forget();
      onClose();
    }
  };
  /** A session that ends meanwhile takes this screen away. */
  const tellOfLogout = () => {
    // Someone who had no session from the start is told by the obstacle on the screen instead.
    if (wasSignedIn && !Vadivi4.getToken()) {
      Alert.alert("", NOT_SIGNED_IN);
    }
  };
  const send = async () => {
    if (!items || !channelId || isSending) {
      return;
    }
    // Set before the first wait, so that the form and the active send button are gone while the
    // terms are checked. Each way out that keeps the share open has to reset it.
    setIsSending(true);
    // Nothing is sent while terms are waiting for agreement. The form comes back with the text as
    // it was.
    if (await mustAgree()) {
      setIsSending(false);
      return;
    }
    const { error } = await dispatch(sender.send({ channelId, message: text, files: items.files }));
    // An error that arrives after the share has ended raises no alert. It falls through to end,
    // which then does nothing.
    if (error && !hasEnded.current) {
      setIsSending(false);
      alertErrorWithFallback(formatter, error, {
        id: "mobile.share_extension.not_sent",
        defaultMessage: "This could not be sent. Please check your connection and try again.",
      });
      return;
    }
    end();
  };
  // Decides whether there is a send button at all, while isDisabled only turns it off. A share
  // that is too large has no button. One without a channel has a disabled one.
  const canSend = items !== undefined && !obstacle;
  const isDisabled = isSending || !channelId;
  useEffect(() => {
    setTitle({ id: "mobile.extension.title", defaultMessage: "Share in Velmora" });
    setStyle(SHARE_STYLE);
    setButtons({
      left: { id: "close-share", icon: { type: "material", name: "close" } },
      right: canSend
        ? {
            id: "send-share",
            title: { id: "mobile.post_textbox.send", defaultMessage: "Send" },
            icon: <PaperPlaneIcon width={20} height={20} color={SHARE_STYLE.barTextColor} />,
            disabled: isDisabled,
          }
        : undefined,
    });
  }, [setTitle, setStyle, setButtons, canSend, isDisabled]);
  useScreenEvents({
    backPress: end,
    willDisappear: tellOfLogout,
    // What is shared would come back by itself when the app is next opened.
    hasUnsavedWork: () => true,
    barButtons: { "close-share": end, "send-share": send },
  });

  // Handed to the team and channel screens too, so a crash there also ends the whole share. The
  // alert can't be dismissed except by its button, which leads to end.
  const tellOfCrash = (error: unknown) => {
    onCrash(error);
    Alert.alert(
      { id: "mobile.share_extension.error_title", defaultMessage: "Extension Error" },
      {
        id: "mobile.share_extension.error_message",
        defaultMessage: "An error has occurred while using the share extension.",
      },
      [
        {
          text: { id: "mobile.share_extension.error_close", defaultMessage: "Close" },
          onPress: end,
        },
      ],
      { cancelable: false },
    );
  };
  const goToTeams = () =>
    push({
      screen: "ShareTeams",
      title: { id: "mobile.routes.selectTeam", defaultMessage: "Select Account" },
      navigatorStyle: SHARE_STYLE,
      passProps: {
        currentTeamId: teamId,
        // Both are set together, so that the channel of the former team is never kept with the new
        // one. If no channel came with the team, the user has to select one before sending.
        onSelectTeam: (nextTeamId, nextChannelId) => {
          setTeamId(nextTeamId);
          setChannelId(nextChannelId);
        },
        onCrash: tellOfCrash,
      },
    });
  const goToChannels = () =>
    push({
      screen: "ShareChannels",
      title: { id: "mobile.routes.selectChannel", defaultMessage: "Select Channel" },
      navigatorStyle: SHARE_STYLE,
      passProps: { currentChannelId: channelId, onSelectChannel: setChannelId, onCrash: tellOfCrash },
    });
  // The text is kept above the form, so it survives the time in which the loading sign replaces
  // the form during a send.
  return (
    <ErrorBoundary onError={tellOfCrash}>
      <ShareFrame>
        {(!items || isSending) && <Loading />}
        {obstacle && <ErrorLabel error={{ intl: obstacle }} textStyle={{ margin: 15 }} />}
        {canSend && !isSending && (
          <ShareForm
            text={text}
            onChangeText={setText}
            files={items.files}
            teamId={teamId}
            channelId={channelId}
            onTeamPress={goToTeams}
            onChannelPress={goToChannels}
          />
        )}
      </ShareFrame>
    </ErrorBoundary>
  );
}
