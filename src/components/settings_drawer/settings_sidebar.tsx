import { lazy, type ReactNode, type Ref, Suspense, useImperativeHandle, useRef, useState } from "react";
import { DrawerLayout, type DrawerLayoutRef } from "@/components/drawer_layout/drawer_layout";
import { useSelector } from "@/components/store_hooks";
import { useAppEvent } from "@/components/use_app_event";
import { useScreenWidth } from "@/components/use_screen_width";
import { useFormatter } from "@/i18n/formatter_context";
import { dismissKeyboard } from "@/platform/views/keyboard";
import { isTablet } from "@/selectors/device";
import { fetchScript } from "@/utils/fetch_script";

/** Nobody sees it before the first screen is there. */
const SettingsList = lazy(async () => {
  const view = await fetchScript(() => import("@/components/settings_drawer/settings_list"));
  return { default: view.SettingsList };
});

const TABLET_DRAWER_WIDTH = 300;
/** How much of the channel stays in sight beside the open drawer. */
const REST = 80;

export interface SettingsSidebarRef {
  openSettingsSidebar(): void;
}

interface SettingsSidebarProps {
  ref?: Ref<SettingsSidebarRef>;
  blurPostTextBox: () => void;
  children: ReactNode;
}

/** The drawer with what concerns the user: status, flagged posts, profile, settings, logout. */
export function SettingsSidebar({ ref, blurPostTextBox, children }: SettingsSidebarProps) {
  const { formatMessage } = useFormatter();
  const screenWidth = useScreenWidth();
  const hasRoom = useSelector(isTablet);
  const layout = useRef<DrawerLayoutRef>(null);
  const [isBuilt, setIsBuilt] = useState(false);
  const close = () => layout.current?.closeDrawer();
  useImperativeHandle(ref, () => ({
    openSettingsSidebar() {
      blurPostTextBox();
      layout.current?.openDrawer();
    },
  }));

  // Sent by whoever is about to show a channel, which this drawer would cover as well.
  useAppEvent("close_channel_drawer", close);
  useAppEvent("renderDrawer", () => setIsBuilt(true));

  const drawer = (
    <Suspense>
      <SettingsList close={close} />
    </Suspense>
  );
  return (
    <DrawerLayout
      ref={layout}
      label={formatMessage({ id: "mobile.routes.settings", defaultMessage: "Settings" })}
      drawerPosition="right"
      drawerWidth={hasRoom ? TABLET_DRAWER_WIDTH : screenWidth - REST}
      renderNavigationView={() => isBuilt && drawer}
      onDrawerOpen={dismissKeyboard}
      onDrawerClose={dismissKeyboard}
    >
      {children}
    </DrawerLayout>
  );
}
