/*
 * Collects the name, purpose and header of a new channel and creates it with the type the caller
 * passes in. One state object holds the three texts and feeds the form, the save button and the
 * question whether anything would be lost. The save button hook runs the check, the save and the
 * closing, and its result is spread into the form.
 */
import { useEffect, useState } from "react";
import { handleCreateChannel } from "@/actions/channels/new_channel";
import { EditChannelInfo } from "@/components/channel_form/edit_channel_info";
import type { ScreenProps } from "@/components/navigator/screen_props";
import { useScreen, useScreenEvents } from "@/components/navigator/use_screen";
import { useDispatch } from "@/components/store_hooks";
import { useSaveButton } from "@/components/use_save_button";
import { checkDisplayName } from "@/model/channels/channel_name";
import { ViewTypes } from "@/model/constants/view";

export function CreateChannel({ channelType, closeButton }: ScreenProps["CreateChannel"]) {
  const dispatch = useDispatch();
  const { pop, setButtons } = useScreen();
  const [texts, setTexts] = useState({ display_name: "", purpose: "", header: "" });
  const saving = useSaveButton({
    id: "create-channel",
    title: { id: "mobile.create_channel", defaultMessage: "Create" },
    isEnabled: texts.display_name.length >= ViewTypes.MIN_CHANNELNAME_LENGTH,
    // The button is enabled by length alone; this check looks at the name itself.
    check: () => checkDisplayName(texts.display_name),
    save: async () => {
      // The error is handed back rather than shown here, and is undefined when the channel was
      // created.
      const { error } = await dispatch(handleCreateChannel({ ...texts, type: channelType }));
      return error;
    },
    close: () => void pop(),
    // The fields start out empty, so even a single space counts as something written.
    isChanged: () => Object.values(texts).some((text) => text !== ""),
    getWritten: () => Object.values(texts),
  });
  // Inside another modal there is a way back instead.
  useEffect(() => {
    if (closeButton) {
      setButtons({ left: { id: "close-new-channel", icon: closeButton } });
    }
  }, [setButtons, closeButton]);
  // The key must equal the id given to the left button above, or pressing it would do nothing. It
  // goes through leave and not straight to pop, so the hook has its say first.
  useScreenEvents({ barButtons: { "close-new-channel": saving.leave } });
  return <EditChannelInfo channelType={channelType} texts={texts} onChange={setTexts} {...saving} />;
}
