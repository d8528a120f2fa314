/*
 * Edits the user's own profile: a set of text fields and the picture. Texts and picture are kept
 * in local state until the user saves; then the changed texts are sent first, and the picture
 * follows only if the server accepted them. The table of fields drives the form, the comparison
 * with the stored values and the patch, so a new field needs an entry there as well as in the
 * stored values and the locks.
 */
import { useState } from "react";
import { ScrollView, View } from "react-native";
import { shallowEqual } from "react-redux";
import {
  removeProfileImage,
  setProfileImageUri,
  updateUser,
  uploadProfileImage,
} from "@/actions/people/account";
import { alertErrorWithFallback } from "@/components/alert_host/error_alerts";
import { ErrorLabel } from "@/components/error_label";
import { TextSetting } from "@/components/form/text_setting";
import { Loading } from "@/components/loading";
import type { ScreenProps } from "@/components/navigator/screen_props";
import { useScreen, useScreenEvents } from "@/components/navigator/use_screen";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { makeStyleSheetFromTheme, tintGround } from "@/components/theme_helpers";
import { useSaveButton } from "@/components/use_save_button";
import { useTheme } from "@/components/use_theme";
import { useFormatter } from "@/i18n/formatter_context";
import type { PickedFile } from "@/platform/files/types/pickers";
import { KeyboardSafeLayout } from "@/platform/views/keyboard_safe_layout";
import { isFieldLocked } from "@/screens/edit_profile/locked_fields";
import { ProfilePictureButton } from "@/screens/edit_profile/profile_picture_button";

/**
 * The id is the key in the form's state and in the locks, the name is the key in the patch for the
 * server. The order is that of the form. The const assertion keeps the ids as literal types,
 * without which they could not index the texts.
 */
const FIELDS = [
  {
    id: "firstName",
    name: "first_name",
    label: { id: "user.settings.general.firstName", defaultMessage: "First Name" },
  },
  {
    id: "lastName",
    name: "last_name",
    label: { id: "user.settings.general.lastName", defaultMessage: "Last Name" },
  },
  { id: "email", name: "email", label: { id: "user.settings.general.email", defaultMessage: "Email" } },
  {
    id: "nickname",
    name: "nickname",
    label: { id: "user.settings.general.nickname", defaultMessage: "Nickname" },
    maxLength: 22,
  },
  {
    id: "position",
    name: "position",
    label: { id: "user.settings.general.position", defaultMessage: "Position" },
    maxLength: 128,
  },
] as const;

/**
 * Shown for every disabled field but email, which is disabled for everyone, whatever the login
 * provider.
 */
const HANDLED_EXTERNALLY = {
  id: "user.settings.general.field_handled_externally",
  defaultMessage:
    "This field is handled through your login provider. If you want to change it, you need to do so through your login provider.",
};

const PICTURE_FAILED = {
  id: "mobile.edit_profile.picture_failed",
  defaultMessage: "Your picture could not be changed. Please try again.",
};

interface NewPicture {
  /** Wins over a removal before it. */
  picked?: PickedFile;
  /**
   * A removal sets this and drops a picked file. Picking a file afterwards leaves it set, so
   * picked must be looked at first.
   */
  isRemoved: boolean;
}

/** Changes what others see of the user. */
export function EditProfile({ currentUser: user, commandType }: ScreenProps["EditProfile"]) {
  const dispatch = useDispatch();
  const formatter = useFormatter();
  const styles = getStyles(useTheme());
  const { dismissModal, pop } = useScreen();
  // The selector builds a new object on every run. Without shallowEqual each change in the store
  // would look like a change of the locks and render the form again.
  const locked = useSelector(
    (state) => ({
      firstName: isFieldLocked(state, user, "firstName"),
      lastName: isFieldLocked(state, user, "lastName"),
      email: true,
      nickname: isFieldLocked(state, user, "nickname"),
      position: isFieldLocked(state, user, "position"),
    }),
    shallowEqual,
  );
  // Follows the user passed in on every render, whereas the texts take it as their start only
  // once.
  const stored = {
    firstName: user.first_name,
    lastName: user.last_name,
    email: user.email,
    nickname: user.nickname,
    position: user.position,
  };
  const [texts, setTexts] = useState(stored);
  const [{ picked, isRemoved }, setPicture] = useState<NewPicture>({ isRemoved: false });

  /** Goes on when the screen has closed. Until it is done, the new picture shows everywhere on this device. */
  const savePicture = async () => {
    // A removal has no local file to show, so only a picked one is announced.
    if (picked) {
      dispatch(setProfileImageUri(picked.uri));
    }
    // Looking at picked first is what lets a new file win: removed, then picked, ends in an
    // upload; picked, then removed, ends in a removal.
    const { error } = await dispatch(
      picked ? uploadProfileImage(user.id, picked) : removeProfileImage(user.id),
    );
    // The uri set above no longer holds and is replaced. The message is an alert because this
    // screen, with its own error label, is usually gone by now.
    if (error) {
      dispatch(setProfileImageUri(""));
      alertErrorWithFallback(formatter, error, PICTURE_FAILED);
    }
  };
  const hasNewPicture = isRemoved || picked !== undefined;
  // Compares with the stored values, so a text that was changed and then typed back doesn't count.
  const changed = FIELDS.filter(({ id }) => texts[id] !== stored[id]);
  const isChanged = hasNewPicture || changed.length > 0;
  const { isSaving, error, leave } = useSaveButton({
    id: "update-profile",
    title: { id: "mobile.account.settings.save", defaultMessage: "Save" },
    isEnabled: isChanged,
    save: async () => {
      // What was left alone may have been changed on another device.
      const patch = Object.fromEntries(changed.map(({ id, name }) => [name, texts[id]]));
      const { error } = await dispatch(updateUser(patch));
      // Not awaited, so a slow upload doesn't hold the screen open. Its failure is not part of the
      // returned error, and savePicture reports it itself.
      if (!error && hasNewPicture) {
        void savePicture();
      }
      return error;
    },
    // The way out has to match the way in: a pushed screen is popped, any other is dismissed as a
    // modal.
    close: () => void (commandType === "Push" ? pop() : dismissModal()),
    isChanged: () => isChanged,
    getWritten: () => changed.map(({ id }) => texts[id]),
  });
  useScreenEvents({ barButtons: { "close-settings": leave } });
  // Only the form is replaced. The state belongs to this component, so texts and picture are still
  // there if the save fails.
  if (isSaving) {
    return <Loading />;
  }
  return (
    <KeyboardSafeLayout>
      <ScrollView
        bounces={false}
        style={styles.page}
        contentContainerStyle={styles.content}
        keyboardShouldPersistTaps="handled"
      >
        <ErrorLabel error={error} textStyle={styles.error} />
        <View style={styles.picture}>
          <ProfilePictureButton
            user={user}
            picked={picked}
            isRemoved={isRemoved}
            onPick={(picture) => setPicture({ picked: picture, isRemoved })}
            onRemove={() => setPicture({ isRemoved: true })}
          />
        </View>
        {FIELDS.map(({ name, ...field }) => (
          <TextSetting
            key={name}
            {...field}
            value={texts[field.id]}
            onChange={(id, text) => setTexts({ ...texts, [id]: text })}
            disabled={locked[field.id]}
            disabledText={field.id === "email" ? undefined : HANDLED_EXTERNALLY}
          />
        ))}
      </ScrollView>
    </KeyboardSafeLayout>
  );
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  page: { flex: 1, backgroundColor: tintGround(centerChannelColor) },
  content: { paddingBottom: 40 },
  error: { marginTop: 15, marginBottom: 0, marginHorizontal: 15 },
  picture: { alignItems: "center", paddingTop: 25 },
}));
