/*
 * Lets the user choose the channel for something shared, from four sections that can be searched
 * by name. The typed text passes through a live text, is put in lower case and delayed, and then
 * filters each section. A tap hands the channel's id to onSelectChannel and closes the screen. The
 * whole choice sits in an error boundary, so a failure while rendering reaches the caller's
 * onCrash.
 */
import { type ReactNode, useEffect, useState } from "react";
import { Text, View } from "react-native";
import { loadOutsidePeople } from "@/actions/people/sidebar_people";
import { CustomList } from "@/components/custom_list/custom_list";
import { NoRows } from "@/components/custom_list/no_rows";
import { ErrorBoundary } from "@/components/error_boundary";
import type { ScreenProps } from "@/components/navigator/screen_props";
import { useScreen } from "@/components/navigator/use_screen";
import { SearchBar } from "@/components/search_bar/search_bar";
import { ShareFrame } from "@/components/share_frame";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { Touchable } from "@/components/touchable";
import { useTheme } from "@/components/use_theme";
import type { IconName } from "@/components/vector_icon/glyphs";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { useFormatter } from "@/i18n/formatter_context";
import type { ChannelRecord, ChannelType } from "@/model/types/channels";
import { type ShareChannels as Channels, getShareChannels } from "@/selectors/share_channels";
import { createLiveText } from "@/utils/live_text";
import { useLivePart } from "@/utils/live_value";
import { useTapGuard } from "@/utils/tap_guard";

const SEARCH_DELAY_MS = 300;
/**
 * The list is told this height and the row's style uses it, so both have to change together.
 */
const ROW_HEIGHT = 48;

/**
 * The order here is the order on the screen. The satisfies clause makes the compiler reject a list
 * name that the selector's result doesn't have.
 */
const SECTIONS = [
  { list: "publicChannels", id: "sidebar.channels", defaultMessage: "PUBLIC CHANNELS" },
  { list: "privateChannels", id: "sidebar.pg", defaultMessage: "PRIVATE CHANNELS" },
  { list: "directChannels", id: "sidebar.direct", defaultMessage: "DIRECT MESSAGES" },
  { list: "outsideChannels", id: "sidebar.outside", defaultMessage: "OUTSIDE MESSAGES" },
] as const satisfies readonly { list: keyof Channels; id: string; defaultMessage: string }[];

/**
 * As a Record over ChannelType it has to name an icon for each type; a new type without one won't
 * compile.
 */
const ICONS: Record<ChannelType, IconName<"fontawesome">> = {
  O: "globe",
  P: "lock",
  D: "user",
  G: "users",
  E: "users",
};

interface ShareChannelRowProps {
  channel: ChannelRecord;
  isCurrent: boolean;
  onPress: () => void;
}

function ShareChannelRow({ channel, isCurrent, onPress }: ShareChannelRowProps) {
  const styles = getStyles(useTheme());
  return (
    <Touchable aria-current={isCurrent} onPress={onPress} style={styles.row} pressedStyle={styles.pressed}>
      <View style={styles.icon}>
        <VectorIcon type="fontawesome" name={ICONS[channel.type]} size={16} style={styles.name} />
      </View>
      <Text numberOfLines={1} style={[styles.name, styles.wide]}>
        {channel.display_name}
      </Text>
      {isCurrent && <VectorIcon type="ion" name="md-checkmark" size={16} style={styles.check} />}
    </Touchable>
  );
}

/** Lists nothing anew while somebody is typing. */
function useDelayed(term: string): string {
  // Starts with the term itself, so the first render doesn't wait.
  const [delayed, setDelayed] = useState(term);
  useEffect(() => {
    // Each new term clears the timer of the one before. With "a" typed at 0 ms and "ab" at 200 ms,
    // the timer for "a" never fires and the list changes once, at about 500 ms.
    const timer = setTimeout(() => setDelayed(term), SEARCH_DELAY_MS);
    return () => clearTimeout(timer);
  }, [term]);
  return delayed;
}

function ChannelChoice({ currentChannelId, onSelectChannel }: ScreenProps["ShareChannels"]) {
  const { formatMessage } = useFormatter();
  const { pop } = useScreen();
  const channels = useSelector(getShareChannels);
  const dispatch = useDispatch();
  // Runs once, with the outside channels known at the first render; those that reach the store
  // later are not asked for here.
  useEffect(() => {
    dispatch(loadOutsidePeople(channels.outsideChannels.map(({ id }) => id)));
  }, []);
  const [text] = useState(() => createLiveText(""));
  // The case is lowered before the delay, so going from "Dev" to "dev" is no change and starts no
  // new timer.
  const term = useDelayed(useLivePart(text, (written) => written.text.toLowerCase()));
  // The caller learns the channel before the screen starts to close.
  const select = useTapGuard((channelId: string) => {
    onSelectChannel(channelId);
    void pop();
  });
  // The rest of each entry, its id and default message, is what formatMessage translates, and the
  // translated title becomes the section's id. Sections without a match are removed, so no title
  // stands above nothing: if "dev" is found only in a public channel, a single section is left. An
  // empty term keeps all channels.
  const sections = SECTIONS.map(({ list, ...title }) => ({
    // Not left to the style sheet: a browser would follow the rules of the page's language.
    id: formatMessage(title).toUpperCase(),
    data: channels[list].filter(({ display_name }) => display_name.toLowerCase().includes(term)),
  })).filter(({ data }) => data.length > 0);
  return (
    <ShareFrame>
      <ShareSearch>
        <SearchBar text={text} inputHeight={43} onCancelButtonPress={() => text.set("")} />
      </ShareSearch>
      <CustomList
        sections={sections}
        term={term}
        hasStickyTitles
        rowHeight={ROW_HEIGHT}
        noResults={<NoRows />}
        renderItem={({ item: channel }) => (
          <ShareChannelRow
            channel={channel}
            isCurrent={channel.id === currentChannelId}
            onPress={() => select(channel.id)}
          />
        )}
      />
    </ShareFrame>
  );
}

/** Where the user can post what another app shares. */
export const ShareChannels = (props: ScreenProps["ShareChannels"]) => (
  <ErrorBoundary onError={props.onCrash}>
    <ChannelChoice {...props} />
  </ErrorBoundary>
);

function ShareSearch({ children }: { children: ReactNode }) {
  return <View style={getStyles(useTheme()).search}>{children}</View>;
}

/**
 * Icons differ in width, so each is centred in a box 20 wide, which lets the names begin at the
 * same place.
 */
const getStyles = makeStyleSheetFromTheme(({ centerChannelColor, linkColor, sidebarHeaderBg }) => ({
  search: { height: 59, backgroundColor: sidebarHeaderBg },
  row: { height: ROW_HEIGHT, flexDirection: "row", alignItems: "center", gap: 10, paddingHorizontal: 15 },
  pressed: { backgroundColor: changeOpacity(centerChannelColor, 0.06) },
  icon: { width: 20, alignItems: "center" },
  name: { fontSize: 16, color: centerChannelColor },
  wide: { flex: 1 },
  check: { color: linkColor },
}));
