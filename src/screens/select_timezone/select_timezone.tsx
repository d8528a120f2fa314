/*
 * Lets the user pick a time zone from the list that the store holds, asking the server for it only
 * if the store has none. Until zones are there, the place of the list is taken by a loading view
 * or by a failure with a retry. What is typed in the search bar lives in a live text, from which
 * the term for the filter is read. A tap hands the zone to onBack and closes the screen; nothing
 * is saved here.
 */
import { useEffect, useState } from "react";
import { Text, View } from "react-native";
import { getSupportedTimezones } from "@/actions/session/server";
import { CustomList } from "@/components/custom_list/custom_list";
import { NoRows } from "@/components/custom_list/no_rows";
import { CheckMark } from "@/components/drawings";
import { FailedNetworkAction } from "@/components/failed_network_action";
import { Loading } from "@/components/loading";
import type { ScreenProps } from "@/components/navigator/screen_props";
import { useScreen } from "@/components/navigator/use_screen";
import { SearchBar } from "@/components/search_bar/search_bar";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { Touchable } from "@/components/touchable";
import { useLoad } from "@/components/use_load";
import { useTheme } from "@/components/use_theme";
import { getTimezoneRegion } from "@/model/time/time_zone";
import { KeyboardSafeLayout } from "@/platform/views/keyboard_safe_layout";
import * as selectors from "@/selectors/general";
import { createLiveText } from "@/utils/live_text";
import { useLivePart } from "@/utils/live_value";
import { useTapGuard } from "@/utils/tap_guard";

const HEADER_HEIGHT = 46;
/**
 * Given to the list as well as to the row's style. The two must agree, or the list would reckon
 * with wrong positions when it scrolls to the selected zone.
 */
const ROW_HEIGHT = 45;

/**
 * Keeps the zones whose full name or region contains the term, in any case and in their old order.
 * With an empty term all zones stay, as each string includes the empty one.
 */
function filterTimezones(timezones: readonly string[], term: string): readonly string[] {
  const wanted = term.toLowerCase();
  return timezones.filter((zone) =>
    [getTimezoneRegion(zone), zone].some((name) => name.toLowerCase().includes(wanted)),
  );
}

/** The zones that the server knows, of which a tap takes one. */
export function SelectTimezone({ selectedTimezone, onBack }: ScreenProps["SelectTimezone"]) {
  const theme = useTheme();
  const styles = getStyles(theme);
  const { pop } = useScreen();
  const dispatch = useDispatch();
  const timezones = useSelector(selectors.getSupportedTimezones);
  // useLoad gets a plain true or false: true when the action came back without an error.
  const { status, ask } = useLoad(async () => !(await dispatch(getSupportedTimezones())).error);
  const isMissing = timezones.length === 0;
  // Runs once, after the first render. Zones already in the store are not fetched again, and after
  // a failure only the retry button calls ask.
  useEffect(() => {
    if (isMissing) {
      void ask();
    }
  }, []);
  // Made in the initializer so that one and the same live text serves all renders; a new one each
  // time would lose what was typed.
  const [text] = useState(() => createLiveText(""));
  const term = useLivePart(text, (written) => written.text);
  // The caller gets the zone before the screen starts to close.
  const select = useTapGuard((zone: string) => {
    onBack(zone);
    void pop();
  });
  // The scroll index is looked up in the unfiltered list, which matches the rows at first because
  // the term starts empty. A selected zone that the list lacks gives -1, which Math.max turns into
  // 0, the top.
  return (
    <KeyboardSafeLayout>
      <View style={styles.header}>
        <SearchBar text={text} inputHeight={HEADER_HEIGHT} onCancelButtonPress={() => text.set("")} />
      </View>
      {isMissing && status === "loading" && <Loading />}
      {isMissing && status === "failed" && <FailedNetworkAction onRetry={ask} />}
      {!isMissing && (
        <CustomList
          data={filterTimezones(timezones, term)}
          term={term}
          rowHeight={ROW_HEIGHT}
          initialScrollIndex={Math.max(0, timezones.indexOf(selectedTimezone))}
          shouldRenderSeparator={false}
          noResults={term === "" ? null : <NoRows />}
          renderItem={({ item: zone }) => (
            <Touchable
              aria-current={zone === selectedTimezone}
              onPress={() => select(zone)}
              style={styles.row}
              pressedStyle={styles.pressed}
            >
              <Text numberOfLines={1} style={styles.zone}>
                {zone}
              </Text>
              {zone === selectedTimezone && <CheckMark width={12} height={12} color={theme.linkColor} />}
            </Touchable>
          )}
        />
      )}
    </KeyboardSafeLayout>
  );
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelColor, sidebarHeaderBg }) => ({
  header: { height: HEADER_HEIGHT, backgroundColor: sidebarHeaderBg },
  row: { height: ROW_HEIGHT, flexDirection: "row", alignItems: "center", gap: 12, paddingHorizontal: 15 },
  pressed: { backgroundColor: changeOpacity(centerChannelColor, 0.06) },
  zone: { flex: 1, fontSize: 15, color: centerChannelColor },
}));
