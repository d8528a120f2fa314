import { Navigator } from "@/components/navigator/navigator";

export const showSearchModal = (initialValue = ""): void =>
  Navigator.showModal({
    screen: "Search",
    passProps: { initialValue },
    navigatorStyle: { barHidden: true },
  });
