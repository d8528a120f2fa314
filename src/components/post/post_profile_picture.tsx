/*
 * Chooses what stands in the picture column of a post: the app logo, an icon that a webhook has
 * set, or the avatar of the user. One selector gathers the facts about post, user and server
 * settings, and the component then tries the cases in that order, returning at the first that
 * fits. Only the avatar of a post that came without a webhook can be pressed to open the profile.
 */
import { StyleSheet, View } from "react-native";
import { shallowEqual } from "react-redux";
import { AppLogo } from "@/components/app_logo";
import { SpokenStatusOf } from "@/components/profile_picture/spoken_status";
import { UserAvatar } from "@/components/profile_picture/user_avatar";
import { useSelector } from "@/components/store_hooks";
import { Touchable } from "@/components/touchable";
import { UnseenText } from "@/components/unseen_text";
import { useCachedImage } from "@/components/use_cached_image";
import { useTheme } from "@/components/use_theme";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { useFormatter } from "@/i18n/formatter_context";
import { ViewTypes } from "@/model/constants/view";
import { displayUsername } from "@/model/people/user_utils";
import { fromAutoResponder, isSystemMessage } from "@/model/posts/post_utils";
import type { PostRecord } from "@/model/types/posts";
import { Picture } from "@/platform/views/picture";
import { getConfig } from "@/selectors/general";
import { getUser } from "@/selectors/users";
import type { StoreState } from "@/state/types/store";

const { PROFILE_PICTURE_SIZE } = ViewTypes;

interface PostProfilePictureProps {
  post: PostRecord;
  onViewUserProfile: () => void;
}

/**
 * Builds a new object at each call, but with plain values only, so the shallowEqual of the caller
 * can tell that nothing has changed and spare a redraw.
 */
function selectPicture(state: StoreState, post: PostRecord) {
  const user = getUser(state, post.user_id);
  const isAutomatic = fromAutoResponder(post);
  // The mark is the string "true"; a boolean true would not match, and the same goes for the other
  // flags compared below.
  const fromWebHook = post.props?.from_webhook === "true";
  return {
    name: displayUsername(user),
    isAutomatic,
    fromWebHook,
    isSystem: isSystemMessage(post) && !isAutomatic && !user?.is_bot,
    isOverridden:
      fromWebHook &&
      getConfig(state).EnablePostIconOverride === "true" &&
      post.props?.use_user_icon !== "true",
  };
}

export function PostProfilePicture({ post, onViewUserProfile }: PostProfilePictureProps) {
  const { sidebarTextActiveBorder, centerChannelColor } = useTheme();
  const { formatMessage } = useFormatter();
  const { name, isAutomatic, fromWebHook, isSystem, isOverridden } = useSelector(
    (state) => selectPicture(state, post),
    shallowEqual,
  );
  const address = post.props?.override_icon_url;
  // This hook has to run before the early returns, since React needs the same hooks in the same
  // order at each render. The address comes from the post's own props, hence the check that it is
  // a string.
  const icon = useCachedImage(isOverridden && typeof address === "string" ? address : undefined);
  if (isSystem) {
    return (
      <AppLogo width={PROFILE_PICTURE_SIZE} height={PROFILE_PICTURE_SIZE} color={sidebarTextActiveBorder} />
    );
  }
  // As long as there is no cached image, be it still loading or without a usable address, a plug
  // in a ring of the same size takes its place.
  if (isOverridden) {
    return icon ? (
      <Picture uri={icon} style={styles.picture} />
    ) : (
      <View style={[styles.picture, styles.webhook, { borderColor: centerChannelColor }]}>
        <VectorIcon type="fontawesome" name="plug" size={16} style={{ color: centerChannelColor }} />
      </View>
    );
  }
  const avatar = <UserAvatar userId={post.user_id} size={PROFILE_PICTURE_SIZE} showStatus={!isAutomatic} />;
  return fromWebHook ? (
    avatar
  ) : (
    <Touchable onPress={onViewUserProfile} style={styles.touchable}>
      {/* The name itself is there, too, and does something else. */}
      <UnseenText text={`${formatMessage({ id: "mobile.routes.user_profile" })}: ${name}`} />
      {avatar}
      {!isAutomatic && <SpokenStatusOf userId={post.user_id} />}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  picture: {
    width: PROFILE_PICTURE_SIZE,
    height: PROFILE_PICTURE_SIZE,
    borderRadius: PROFILE_PICTURE_SIZE / 2,
  },
  touchable: { borderRadius: PROFILE_PICTURE_SIZE / 2 },
  webhook: { alignItems: "center", justifyContent: "center", borderWidth: 1, opacity: 0.6 },
});
