/*
 * Lists what is known of a user as blocks of a label and a value, or the description alone for a
 * bot. The record comes from the caller; the store adds the bot's account, the time zone, the
 * clock format and whether email addresses may be shown. A timer renews the local time while the
 * component is mounted.
 */
import { useEffect, useState } from "react";
import { Text, View } from "react-native";
import { useSelector } from "@/components/store_hooks";
import { fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { TimeText } from "@/components/time_text";
import { useTheme } from "@/components/use_theme";
import { useFormatter } from "@/i18n/formatter_context";
import { Preferences } from "@/model/constants/preferences";
import type { UserRecord } from "@/model/types/users";
import { getBotAccounts } from "@/selectors/bots";
import { getConfig } from "@/selectors/general";
import { getBool } from "@/selectors/preferences";
import { getTimeZoneOf } from "@/selectors/users";

/**
 * The order here is the order on the screen. The const assertion keeps the names as literal types,
 * so that user[name] is checked against the record.
 */
const FIELDS = [
  { name: "username", label: { id: "user.settings.general.username", defaultMessage: "Username" } },
  { name: "email", label: { id: "user.settings.general.email", defaultMessage: "Email" } },
  { name: "nickname", label: { id: "user.settings.general.nickname", defaultMessage: "Nickname" } },
  { name: "position", label: { id: "user.settings.general.position", defaultMessage: "Position" } },
] as const;

const DESCRIPTION = { id: "mobile.routes.user_profile.description", defaultMessage: "DESCRIPTION" };
const LOCAL_TIME = { id: "mobile.routes.user_profile.local_time", defaultMessage: "LOCAL TIME" };

const LOOK_AT_CLOCK_MS = 5000;

/**
 * The time can lag by about five seconds: if the timer fires at 9:59:58, ten o'clock is noticed at
 * 10:00:03. Date.now is passed uncalled, so React calls it for the first render only.
 */
function useNow(): number {
  const [now, setNow] = useState(Date.now);
  useEffect(() => {
    const timer = setInterval(() => setNow(Date.now()), LOOK_AT_CLOCK_MS);
    return () => clearInterval(timer);
  }, []);
  return now;
}

/** What else is known of somebody: their clock, names and work; of a bot, what it is there for. */
export function ProfileDetails({ user }: { user: UserRecord }) {
  const styles = getStyles(useTheme());
  const { locale, formatMessage } = useFormatter();
  const bot = useSelector((state) => getBotAccounts(state)[user.id]);
  // The setting is a string, so it is compared; a plain truth test would take "false" for yes.
  const showsEmail = useSelector((state) => getConfig(state).ShowEmailAddress === "true");
  const timezone = useSelector((state) => getTimeZoneOf(state, user));
  const isMilitary = useSelector((state) =>
    getBool(state, Preferences.CATEGORY_DISPLAY_SETTINGS, Preferences.USE_MILITARY_TIME),
  );
  // Has to stay above the return for bots, as hooks must run in the same order in each render.
  const now = useNow();
  if (user.is_bot) {
    return (
      <View style={styles.block}>
        <Text style={styles.label}>{formatMessage(DESCRIPTION)}</Text>
        <Text style={styles.value}>{bot?.description}</Text>
      </View>
    );
  }
  // Empty fields are left out, and so is the email unless the config allows it. The field labels
  // are put in capitals by the rules of the user's locale: in Turkish, an i becomes İ.
  return (
    <>
      {timezone && (
        <View style={styles.block}>
          <Text style={styles.label}>{formatMessage(LOCAL_TIME)}</Text>
          <TimeText value={now} timeZone={timezone} hour12={!isMilitary} style={styles.value} />
        </View>
      )}
      {FIELDS.filter(({ name }) => user[name] && (name !== "email" || showsEmail)).map(({ name, label }) => (
        <View key={name} style={styles.block}>
          <Text style={styles.label}>{formatMessage(label).toLocaleUpperCase(locale)}</Text>
          <Text style={styles.value}>{user[name]}</Text>
        </View>
      ))}
    </>
  );
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  block: { marginTop: 20, marginHorizontal: 15 },
  label: { fontSize: 13, fontWeight: "600", color: fadeText(centerChannelColor) },
  value: { marginTop: 4, fontSize: 15, color: centerChannelColor },
}));
