/*
 * Draws somebody's round picture with a status icon or a camera in its corner. The picture's
 * location goes through two hooks: useLatestPicture chooses between the one picked in the editor,
 * the one just saved and the server's, and useRemoval then hides it if it was removed. If no
 * location is left, or it can't be loaded, a drawn person takes its place. The saved picture lives
 * in the state, and useLatestPicture clears it there once the server's has caught up.
 */
import { useEffect, useState } from "react";
import { StyleSheet, View } from "react-native";
import { shallowEqual } from "react-redux";
import { setProfileImageUri } from "@/actions/people/account";
import { Vadivi4 } from "@/client/vadivi4";
import { StatusIcon } from "@/components/profile_picture/status_icon";
import { useShownPresence } from "@/components/profile_picture/use_shown_presence";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { changeOpacity } from "@/components/theme_helpers";
import { useCachedImage } from "@/components/use_cached_image";
import { useTheme } from "@/components/use_theme";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { Picture } from "@/platform/views/picture";
import { Path, Svg } from "@/platform/views/svg";
import { getCurrentUserId, getProfileImageUri } from "@/selectors/common";
import { getStatusForUserId, getUser } from "@/selectors/users";

interface UserAvatarProps {
  userId: string;
  size?: number;
  statusSize?: number;
  showStatus?: boolean;
  /** A camera takes the place of the status. */
  edit?: boolean;
  /** The picture just chosen in the editor. */
  imageUri?: string;
  /** Flips when the user removes the picture in the editor. */
  profileImageRemove?: boolean;
}

/** Drawn in a box of 24; head and shoulders stand for a picture that is missing. */
const PERSON =
  "M12 5.5a3.75 3.75 0 1 1 0 7.5 3.75 3.75 0 1 1 0-7.5zM4.5 21c.4-4 3.6-6.3 7.5-6.3s7.1 2.3 7.5 6.3z";

/**
 * The picture that is being chosen in the editor wins. One that the user has just saved shows in place of the server's
 * until the server has a newer one than it had at that time.
 */
function useLatestPicture(
  userId: string,
  pictureUrl: string | undefined,
  chosen: string | undefined,
): string | undefined {
  const dispatch = useDispatch();
  // The state holds a saved picture for the current user alone, so for others this stays empty.
  const saved = useSelector((state) => (getCurrentUserId(state) === userId ? getProfileImageUri(state) : ""));
  // Remembers which address the server's picture had when the saved one last changed.
  const [replaced, setReplaced] = useState({ saved, pictureUrl });
  // Setting state while rendering makes React render again at once. The condition is false by
  // then, which ends the loop.
  if (replaced.saved !== saved) {
    setReplaced({ saved, pictureUrl });
  }
  const location = useCachedImage(pictureUrl);
  // Saved while the address was A, the picture stays until the address is B and B has a location
  // too. Without the check for a location, the avatar would lose its picture while B is loading.
  const isOutdated = Boolean(saved && location && pictureUrl !== replaced.pictureUrl);
  useEffect(() => {
    if (isOutdated) {
      dispatch(setProfileImageUri(""));
    }
  }, [isOutdated, dispatch]);
  // As long as the chosen or saved picture has no location in the cache, the server's stands in.
  return useCachedImage(chosen || (isOutdated ? undefined : saved)) ?? location;
}

/** Nothing after the picture was removed, until another one comes. */
function useRemoval(location: string | undefined, removal: boolean | undefined): string | undefined {
  // The flag's value at mount is the starting point and not a removal; what counts is a change, in
  // either direction.
  const [last, setLast] = useState({ removal, removed: "" });
  if (last.removal !== removal) {
    setLast({ removal, removed: location ?? "" });
  }
  // Compares locations, so the removed picture stays hidden while any other shows at once.
  return location === last.removed ? undefined : location;
}

export function UserAvatar({
  userId,
  size = 128,
  statusSize = 14,
  showStatus = true,
  edit = false,
  imageUri,
  profileImageRemove,
}: UserAvatarProps) {
  const { centerChannelBg, centerChannelColor } = useTheme();
  // The selector builds a new object at each call. Without shallowEqual, every change of the state
  // would render every avatar again.
  const { isKnown, isBot, pictureUrl, status } = useSelector((state) => {
    const user = getUser(state, userId);
    return {
      isKnown: user !== undefined,
      isBot: user?.is_bot === true,
      pictureUrl: user && Vadivi4.getProfilePictureUrl(user.id, user.last_picture_update),
      status: getStatusForUserId(state, userId),
    };
  }, shallowEqual);
  const latest = useLatestPicture(userId, pictureUrl, edit ? imageUri : undefined);
  const location = useRemoval(latest, profileImageRemove);
  // Keeps the location that failed instead of a flag, so that a new picture gets its own try.
  const [brokenLocation, setBrokenLocation] = useState("");

  const hasStatus = showStatus && !isBot;
  // Even where no status is shown, presence is requested while the state has none for this user.
  // An unknown user gets undefined, which requests nothing.
  useShownPresence(isKnown && (hasStatus || !status) ? userId : undefined);

  const circle = { width: size, height: size, borderRadius: size / 2 };
  const badge = { width: statusSize, height: statusSize, borderRadius: statusSize / 2 };
  return (
    <View style={{ width: size + 2, height: size + 2 }}>
      {location && location !== brokenLocation ? (
        <Picture key={location} uri={location} style={circle} onError={() => setBrokenLocation(location)} />
      ) : (
        <View style={[styles.missing, circle, { backgroundColor: changeOpacity(centerChannelColor, 0.12) }]}>
          <Svg width={size} height={size} viewBox="0 0 24 24">
            <Path d={PERSON} fill={changeOpacity(centerChannelColor, 0.4)} />
          </Svg>
        </View>
      )}
      {(edit || (showStatus && status)) && isKnown && !isBot && (
        <View style={[styles.badge, badge, { backgroundColor: centerChannelBg }]}>
          {edit ? (
            <VectorIcon
              type="fontawesome"
              name="camera"
              size={statusSize / 1.7}
              style={{ color: changeOpacity(centerChannelColor, 0.6) }}
            />
          ) : (
            <StatusIcon status={status} size={statusSize} />
          )}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  missing: { overflow: "hidden" },
  badge: { position: "absolute", right: 0, bottom: 0, alignItems: "center", justifyContent: "center" },
});
