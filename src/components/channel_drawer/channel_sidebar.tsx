/*
 * Puts the drawer around the channel view and connects its layout, its two pages and the handlers
 * for a chosen channel. Opening, closing, paging and cancelling a search are commands sent through
 * refs, while the current page and the search flag come back through callbacks into state. Those
 * two values decide whether the layout may close, and the search flag also whether the teams are
 * offered. Closing ends with a reset to the channels page without a search.
 */
import { type ReactNode, type Ref, useEffect, useImperativeHandle, useRef, useState } from "react";
import { getTeams } from "@/actions/teams/teams";
import { ChannelList, type ChannelListRef } from "@/components/channel_drawer/channel_list";
import { CHANNELS_PAGE, DrawerSwiper, type DrawerSwiperRef } from "@/components/channel_drawer/drawer_swiper";
import { TeamsList } from "@/components/channel_drawer/teams_list";
import { useChannelChoice } from "@/components/channel_drawer/use_channel_choice";
import { DrawerLayout, type DrawerLayoutRef } from "@/components/drawer_layout/drawer_layout";
import { TABLET_WIDTH } from "@/components/drawer_layout/tablet_width";
import { useBackKey } from "@/components/navigator/use_screen";
import { ThemedScreenContainer } from "@/components/screen_container/themed_screen_container";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { useAppEvent } from "@/components/use_app_event";
import { useScreenWidth } from "@/components/use_screen_width";
import { useTheme } from "@/components/use_theme";
import { useFormatter } from "@/i18n/formatter_context";
import { dismissKeyboard } from "@/platform/views/keyboard";
import { isLandscape, isTablet } from "@/selectors/device";
import { getMyTeamsCount } from "@/selectors/teams";

/** How much of the channel stays in sight beside the open drawer. */
const REST_IN_PORTRAIT = 40;
const REST_IN_LANDSCAPE = 150;

export interface ChannelSidebarRef {
  openChannelSidebar(): void;
}

interface ChannelSidebarProps {
  ref?: Ref<ChannelSidebarRef>;
  blurPostTextBox: () => void;
  children: ReactNode;
}

/** The drawer from which the user goes to another channel or team; on a tablet it stays beside the channel. */
export function ChannelSidebar({ ref, blurPostTextBox, children }: ChannelSidebarProps) {
  const dispatch = useDispatch();
  const { formatMessage } = useFormatter();
  const { sidebarHeaderBg } = useTheme();
  const screenWidth = useScreenWidth();
  const hasTeams = useSelector(getMyTeamsCount) > 1;
  const rest = useSelector(isLandscape) ? REST_IN_LANDSCAPE : REST_IN_PORTRAIT;
  const isBeside = useSelector(isTablet);
  // Outside a tablet the pages are left out until the "renderDrawer" event, which spares the first
  // render their cost. Once true, this stays true.
  const [isBuilt, setIsBuilt] = useState(isBeside);
  // Covers a device that counts as a tablet only after the first render. React renders again at
  // once after a state change made while rendering, and the check of isBuilt keeps that from going
  // on forever.
  if (isBeside && !isBuilt) {
    setIsBuilt(true);
  }

  const layout = useRef<DrawerLayoutRef>(null);
  const swiper = useRef<DrawerSwiperRef>(null);
  const channelList = useRef<ChannelListRef>(null);
  const [isSearching, setIsSearching] = useState(false);
  const [page, setPage] = useState(CHANNELS_PAGE);

  // The refs are empty until the pages are built, and then there is nothing to reset.
  const reset = () => {
    swiper.current?.resetPage();
    channelList.current?.cancelSearch();
  };
  const close = () => {
    layout.current?.closeDrawer();
    // On a tablet the reset happens right here; elsewhere it is left to onDrawerClose below.
    if (isBeside) {
      reset();
    }
  };
  // Builds the pages anew, without their search.
  useEffect(reset, [hasTeams]);
  const { selectChannel, joinChannel } = useChannelChoice(close);
  useImperativeHandle(ref, () => ({
    openChannelSidebar() {
      blurPostTextBox();
      layout.current?.openDrawer();
    },
  }));

  useEffect(() => {
    void dispatch(getTeams());
  }, [dispatch]);
  useEffect(() => {
    if (layout.current) {
      // Written to the layout's ref object instead of passed as a prop, hence the effect. On the
      // teams page a drag to the left must turn the pages, so the drawer may close only from the
      // channels page, and not during a search.
      layout.current.canClose = page === CHANNELS_PAGE && !isSearching;
    }
  }, [page, isSearching]);
  // Where the list is a drawer, the key closes that.
  useBackKey(
    () => {
      // The condition below limits this to a tablet that shows the teams page. The page jumps back
      // without a slide.
      swiper.current?.resetPage();
      return true;
    },
    isBeside && page !== CHANNELS_PAGE,
  );
  useAppEvent("renderDrawer", () => setIsBuilt(true));
  useAppEvent("close_channel_drawer", close);

  // A portrait screen 400 wide gives a drawer of 360, and a landscape one 800 wide gives 650. A
  // tablet has a fixed width.
  const drawerWidth = isBeside ? TABLET_WIDTH : screenWidth - rest;
  // The coloured container is there even before the pages are built. With a single team the teams
  // page is false, and the swiper then draws the channels alone.
  const drawer = (
    <ThemedScreenContainer backgroundColor={sidebarHeaderBg}>
      {isBuilt && (
        <DrawerSwiper
          ref={swiper}
          drawerWidth={drawerWidth}
          showTeams={hasTeams && !isSearching}
          onPageSelected={setPage}
          teamsPage={hasTeams && <TeamsList closeChannelDrawer={close} />}
          channelsPage={
            <ChannelList
              ref={channelList}
              onSelectChannel={selectChannel}
              onJoinChannel={joinChannel}
              onShowTeams={() => swiper.current?.showTeamsPage()}
              onSearchStart={() => setIsSearching(true)}
              onSearchEnds={() => setIsSearching(false)}
            />
          }
        />
      )}
    </ThemedScreenContainer>
  );
  return (
    <DrawerLayout
      ref={layout}
      label={formatMessage({ id: "suggestion.mention.channels", defaultMessage: "My Channels" })}
      isTablet={isBeside}
      drawerWidth={drawerWidth}
      renderNavigationView={() => drawer}
      onDrawerClose={() => {
        reset();
        dismissKeyboard();
      }}
    >
      {children}
    </DrawerLayout>
  );
}
