/*
 * Shows the device's own notification settings and writes each change straight to the platform
 * bridge. The preferences are read once after mounting; from then on a local copy is updated
 * beside every write, so the rows follow without reading again. A sound is held as a uri, with no
 * value for the device's default and a special word for silence.
 */
import { useEffect, useState } from "react";
import { ChoiceSetting } from "@/components/settings/choice_dialog";
import { SettingsToggle } from "@/components/settings/settings_section";
import { useFormatter } from "@/i18n/formatter_context";
import {
  type DeviceNotificationPreferences,
  notificationPreferencesBridge,
} from "@/platform/notifications/notification_preferences";

/**
 * Taken off the bridge object, these functions are called without it as `this`.
 */
const { getPreferences, previewSound, setNotificationSound, setShouldBlink, setShouldVibrate } =
  notificationPreferencesBridge;

/**
 * Shown until the device has answered, and kept if reading fails, since that error is dropped.
 */
const NO_PREFERENCES: DeviceNotificationPreferences = { sounds: [], shouldBlink: false, shouldVibrate: true };

/**
 * Stands among the uris as a choice of its own, and is also the name given to a uri that is not in
 * the list.
 */
const SILENCE = "none";

const NO_SOUND = { id: "mobile.notification_settings_mobile.no_sound", defaultMessage: "None" };

/** Sound, vibration and light of notifications. The device keeps them, and each change holds at once. */
export function DevicePreferences() {
  const { formatMessage } = useFormatter();
  const [preferences, setPreferences] = useState(NO_PREFERENCES);
  useEffect(() => {
    getPreferences().then(setPreferences, () => {});
  }, []);
  const change = (changes: Partial<DeviceNotificationPreferences>) =>
    setPreferences({ ...preferences, ...changes });

  const { defaultUri = "", selectedUri, sounds, shouldVibrate, shouldBlink } = preferences;
  const nameOf = (uri: string) => sounds.find((sound) => sound.uri === uri)?.name ?? SILENCE;
  const defaultSound = formatMessage(
    { id: "mobile.notification_settings_mobile.default_sound", defaultMessage: "Default ({sound})" },
    { sound: nameOf(defaultUri) },
  );
  const describeSound = () => {
    // Three cases: nothing selected gives the default's label, "none" gives the message for no
    // sound, and another uri gives the name of its sound.
    if (!selectedUri) {
      return defaultSound;
    }
    return selectedUri === SILENCE ? NO_SOUND : nameOf(selectedUri);
  };
  const saveSound = (uri: string) => {
    // Choosing the default clears the selection instead of storing its uri. If the default is "a",
    // picking "a" saves undefined and picking "b" saves "b".
    const selected = uri === defaultUri ? undefined : uri;
    setNotificationSound(selected);
    change({ selectedUri: selected });
  };
  return (
    <>
      <ChoiceSetting
        label={{ id: "mobile.notification_settings_mobile.sound", defaultMessage: "Sound" }}
        description={describeSound()}
        title={{
          id: "mobile.notification_settings_mobile.sounds_title",
          defaultMessage: "Notification sound",
        }}
        choices={[
          { value: defaultUri, label: defaultSound },
          { value: SILENCE, label: NO_SOUND },
          ...sounds
            .filter(({ uri }) => uri !== defaultUri)
            .map(({ uri, name }) => ({ value: uri, label: name })),
        ]}
        chosen={selectedUri || defaultUri}
        onTry={(uri) => {
          // Neither silence nor a default without a uri has anything to play.
          if (uri !== "" && uri !== SILENCE) {
            previewSound(uri);
          }
        }}
        onSave={saveSound}
      />
      <SettingsToggle
        label={{ id: "mobile.notification_settings_mobile.vibrate", defaultMessage: "Vibrate" }}
        isOn={shouldVibrate}
        onChange={(isOn) => {
          setShouldVibrate(isOn);
          change({ shouldVibrate: isOn });
        }}
      />
      <SettingsToggle
        label={{ id: "mobile.notification_settings_mobile.light", defaultMessage: "Light" }}
        isOn={shouldBlink}
        onChange={(isOn) => {
          setShouldBlink(isOn);
          change({ shouldBlink: isOn });
        }}
      />
    </>
  );
}
