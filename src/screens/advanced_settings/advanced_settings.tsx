/*
 * Offers one entry that shows the size of the file cache and deletes the offline data, and in some
 * builds a second one that throws an error. The size is measured once on mounting. A press on the
 * first entry only opens a question, and the deletion runs from its "Delete" button: first the
 * files, then, if that succeeded, the offline store.
 */
import { useEffect, useState } from "react";
import { Text } from "react-native";
import { purgeOfflineStore } from "@/actions/session/app";
import { deleteFileCache, getFileCacheSize } from "@/client/file_cache";
import { Alert } from "@/components/alert_host/alert";
import { SettingsMenu } from "@/components/settings/settings_menu";
import { Spinner } from "@/components/spinner";
import { useDispatch } from "@/components/store_hooks";
import { fadeText } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { getFormattedFileSize } from "@/model/files/file_utils";
import { BuildConfig } from "@/platform/build_config";
import { useTapGuard } from "@/utils/tap_guard";

const DELETE = { id: "mobile.advanced_settings.delete_title", defaultMessage: "Delete Documents & Data" };

/** Shows how much the app keeps on the device, and deletes it. */
export function AdvancedSettings() {
  const { centerChannelColor } = useTheme();
  const dispatch = useDispatch();
  // Undefined means that no size is known, which shows a spinner. It differs from 0, the size
  // after a deletion.
  const [cacheSize, setCacheSize] = useState<number>();
  useEffect(() => {
    getFileCacheSize().then(setCacheSize, () => {});
  }, []);

  const purgeDocumentsAndData = useTapGuard(async () => {
    // What could not be deleted may still be in use, and the old size stays to say so.
    if (await deleteFileCache().catch(() => false)) {
      // Set without measuring again, and reached only when deleteFileCache gave a true result. A
      // rejection counts as false and leaves the store alone too.
      setCacheSize(0);
      dispatch(purgeOfflineStore());
    }
  });
  const clearOfflineCache = () =>
    Alert.alert(
      DELETE,
      {
        id: "mobile.advanced_settings.delete_message",
        defaultMessage:
          "\nThis will reset all offline data and restart the app. You will be automatically logged back in once the app restarts.\n",
      },
      [
        { text: { id: "channel_modal.cancel", defaultMessage: "Cancel" }, style: "cancel" },
        {
          text: { id: "mobile.advanced_settings.delete", defaultMessage: "Delete" },
          style: "destructive",
          onPress: purgeDocumentsAndData,
        },
      ],
    );
  // Without the debug option the second element of the array is the option's own falsy value and
  // not an entry.
  return (
    <SettingsMenu
      entries={[
        {
          label: DELETE,
          icon: { type: "ion", name: "ios-refresh" },
          isDestructor: true,
          rightComponent:
            cacheSize === undefined ? (
              <Spinner size="small" color={centerChannelColor} />
            ) : (
              <Text style={{ color: fadeText(centerChannelColor) }}>
                {getFormattedFileSize({ size: cacheSize })}
              </Text>
            ),
          onPress: clearOfflineCache,
        },
        BuildConfig.ShowSentryDebugOptions && {
          label: { id: "mobile.advanced_settings.throw", defaultMessage: "Throw Exception" },
          icon: { type: "ion", name: "md-flame" },
          // Thrown while handling a press and not while rendering, so React's error boundaries do
          // not catch it.
          onPress: () => {
            throw new Error("A test of the crash reports");
          },
        },
      ]}
    />
  );
}
