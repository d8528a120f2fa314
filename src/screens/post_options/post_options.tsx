/*
 * Offers the actions that a post allows in a menu that slides up. Most rows record their action
 * and start the closing animation; when the panel asks to be closed, the screen is popped and the
 * recorded action runs. Copying and deleting differ, as they do their work before the menu closes.
 * Refusals from the server are shown in an alert titled with the row's own text.
 */
import { useRef } from "react";
import { StyleSheet, useWindowDimensions, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { shallowEqual } from "react-redux";
import type { RefusalHandler } from "@/actions/conventions";
import { deletePost, flagPost, pinPost, removePost, unflagPost, unpinPost } from "@/actions/posts/posts";
import { react } from "@/actions/posts/reactions";
import { Alert } from "@/components/alert_host/alert";
import { alertError } from "@/components/alert_host/error_alerts";
import { useWidthBeside } from "@/components/drawer_layout/tablet_width";
import { LocalizedText } from "@/components/localized_text";
import { Navigator } from "@/components/navigator/navigator";
import type { ScreenProps } from "@/components/navigator/screen_props";
import { useScreen, useScreenEvents } from "@/components/navigator/use_screen";
import { showAddReaction } from "@/components/reactions/show_add_reaction";
import { copy, mayCopy } from "@/components/show_copy_sheet";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { Touchable } from "@/components/touchable";
import type { IconName } from "@/components/vector_icon/glyphs";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import type { MessageDescriptor } from "@/i18n/message";
import { AppEventEmitter } from "@/model/app_event_emitter";
import { MenuView } from "@/platform/views/menu_view";
import { getBottomMargin } from "@/platform/views/panel_places";
import { SlideUpPanel } from "@/platform/views/slide_up_panel";
import type { SlideUpPanelRef } from "@/platform/views/types/slide_up_panel";
import { getPostOptions, type PostOption } from "@/selectors/post_options";
import { useTapGuard } from "@/utils/tap_guard";

/**
 * Used by the styles as well as by the height calculations, so the rows drawn and the rows counted
 * agree.
 */
const OPTION_HEIGHT = 50;
const LINE_HEIGHT = 1;
/** Of the window's height, so much shows at first of a menu that is higher. */
const LARGEST_SHARE = 0.75;

/**
 * The record type demands an entry for every option, so a new one does not compile without its
 * text and icon.
 */
const rows: Record<PostOption, { text: MessageDescriptor; icon: IconName<"fontawesome"> }> = {
  edit: { text: { id: "post_info.edit", defaultMessage: "Edit" }, icon: "pencil" },
  reply: { text: { id: "mobile.post_info.reply", defaultMessage: "Reply" }, icon: "reply" },
  flag: { text: { id: "mobile.post_info.flag", defaultMessage: "Flag" }, icon: "flag" },
  unflag: { text: { id: "mobile.post_info.unflag", defaultMessage: "Unflag" }, icon: "flag" },
  pin: { text: { id: "mobile.post_info.pin", defaultMessage: "Pin to Channel" }, icon: "thumb-tack" },
  unpin: {
    text: { id: "mobile.post_info.unpin", defaultMessage: "Unpin from Channel" },
    icon: "thumb-tack",
  },
  addReaction: {
    text: { id: "mobile.post_info.add_reaction", defaultMessage: "Add Reaction" },
    icon: "smile-o",
  },
  copyText: { text: { id: "mobile.post_info.copy_text", defaultMessage: "Copy Text" }, icon: "copy" },
  delete: { text: { id: "post_info.del", defaultMessage: "Delete" }, icon: "trash" },
};

/** Shows all rows, or else as many as fit, the last one cut in half so that one sees that there are more. */
function getInitialPosition(windowHeight: number, neededHeight: number): number {
  // With a window of 400 the limit is 300. A needed height of 400 exceeds it, and 300 / 51 is
  // about 5.88, so five and a half rows show: 5.5 * 51 = 280.5. In a window of 800 the limit is
  // 600 and the full 400 shows.
  const limit = windowHeight * LARGEST_SHARE;
  const rowHeight = OPTION_HEIGHT + LINE_HEIGHT;
  return neededHeight <= limit ? neededHeight : (Math.floor(limit / rowHeight - 0.5) + 0.5) * rowHeight;
}

/** What can be done with a post. The menu closes first, then the chosen thing is done. */
export function PostOptions({ post, surroundings }: ScreenProps["PostOptions"]) {
  const dispatch = useDispatch();
  const { pop } = useScreen();
  const { height } = useWindowDimensions();
  const { bottom } = useSafeAreaInsets();
  const panel = useRef<SlideUpPanelRef>(null);
  const widthBeside = useWidthBeside();
  // A ref and not state: the choice is read after the animation, and recording it needs no new
  // render.
  const chosen = useRef<() => void>(undefined);
  // The comparison goes through the options one by one, so an equal list in a new array causes no
  // render. The filter stays outside the selector, because its new array would reach the
  // comparison for no gain.
  const options = useSelector((state) => getPostOptions(state, post, surroundings), shallowEqual).filter(
    (option) => option !== "copyText" || mayCopy(),
  );

  // Binds a handler to one option, so that the alert says which action was refused.
  const tellRefusalOf =
    (option: PostOption): RefusalHandler =>
    (error) =>
      alertError(rows[option].text, error);
  // Pinning and unpinning take no refusal handler, unlike flagging, so the error is taken from the
  // result and reported here.
  const setPinned = async (change: typeof pinPost, option: PostOption) => {
    const { error } = await dispatch(change(post.id));
    if (error) {
      tellRefusalOf(option)(error);
    }
  };
  const edit = () =>
    Navigator.showModal({
      screen: "EditPost",
      title: { id: "mobile.edit_post.title", defaultMessage: "Editing Message" },
      passProps: { post, closeButton: { type: "material", name: "close" } },
    });

  /** Only the first choice counts: whoever is quick can press again while the panel glides away. */
  const close = (act: () => void = () => undefined) => {
    // Closing without an action records an empty function. That counts as the choice too, so a row
    // pressed during the animation after the back button does nothing.
    chosen.current ??= act;
    panel.current?.closeWithAnimation();
  };
  useScreenEvents({ backPress: () => close() });
  // The menu stays open beneath the question, and cancelling returns to it. The guard is there for
  // repeated taps, which could otherwise ask twice.
  const askToDelete = useTapGuard(() =>
    Alert.alert(
      { id: "mobile.post.delete_title", defaultMessage: "Delete Post" },
      { id: "mobile.post.delete_question", defaultMessage: "Are you sure you want to delete this post?" },
      [
        { text: { id: "mobile.post.cancel", defaultMessage: "Cancel" }, style: "cancel" },
        {
          text: rows.delete.text,
          style: "destructive",
          onPress() {
            // The post is removed here without waiting for the deletion to finish; a refusal is
            // reported through the handler when it comes.
            void dispatch(deletePost(post, tellRefusalOf("delete")));
            dispatch(removePost(post));
            close();
          },
        },
      ],
    ),
  );
  // What is passed to `close` waits until the menu is gone, so the edit modal and the emoji picker
  // do not open on top of it.
  const handlers: Record<PostOption, () => void> = {
    edit: () => close(edit),
    reply: () => close(() => AppEventEmitter.emit("goToThread", post)),
    flag: () => close(() => dispatch(flagPost(post.id, tellRefusalOf("flag")))),
    unflag: () => close(() => dispatch(unflagPost(post.id, tellRefusalOf("unflag")))),
    pin: () => close(() => setPinned(pinPost, "pin")),
    unpin: () => close(() => setPinned(unpinPost, "unpin")),
    addReaction: () => close(() => showAddReaction((emojiName) => void dispatch(react(post.id, emojiName)))),
    copyText() {
      // Browsers let a page copy only in answer to a press.
      copy(post.message);
      close();
    },
    delete: askToDelete,
  };

  const bottomMargin = getBottomMargin(bottom);
  // One row more than there are options is reserved, which also takes in the separator lines: 7
  // options need 7 * 51 = 357, and 8 * 50 gives 400 before the bottom margin.
  const neededHeight = bottomMargin + (options.length + 1) * OPTION_HEIGHT;
  return (
    <SlideUpPanel
      ref={panel}
      widthBeside={widthBeside}
      allowStayMiddle={false}
      marginFromTop={Math.max(0, height - neededHeight)}
      initialPosition={getInitialPosition(height, neededHeight)}
      onRequestClose={async () => {
        // The pop comes first so that the action meets the screen underneath. If the panel was
        // dismissed without a choice, nothing is recorded and nothing runs.
        await pop();
        chosen.current?.();
      }}
    >
      <MenuView>
        {options.map((option) => (
          <View key={option}>
            <Touchable
              accessibilityRole="menuitem"
              onPress={handlers[option]}
              style={styles.option}
              pressedStyle={styles.pressed}
            >
              <View style={styles.iconColumn}>
                <VectorIcon
                  type="fontawesome"
                  name={rows[option].icon}
                  size={18}
                  style={option === "delete" ? styles.destructive : styles.icon}
                />
              </View>
              <LocalizedText
                {...rows[option].text}
                style={[styles.text, option === "delete" && styles.destructive]}
              />
            </Touchable>
            <View style={styles.line} />
          </View>
        ))}
      </MenuView>
    </SlideUpPanel>
  );
}

/**
 * The line's left margin equals the width of the icon column, so it begins where the text does.
 * Change the two together.
 */
const styles = StyleSheet.create({
  option: { flexDirection: "row", alignItems: "center", height: OPTION_HEIGHT },
  pressed: { backgroundColor: "rgba(0, 0, 0, 0.1)" },
  iconColumn: { width: 60, alignItems: "center" },
  icon: { color: "rgba(0, 0, 0, 0.6)" },
  text: { flex: 1, fontSize: 16, color: "rgba(0, 0, 0, 0.9)" },
  destructive: { color: "#D0021B" },
  line: { height: LINE_HEIGHT, marginLeft: 60, backgroundColor: "rgba(0, 0, 0, 0.1)" },
});
