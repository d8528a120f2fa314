/*
 * Opens the search screen as a modal with its bar hidden, optionally with a text to start from.
 */
import { Navigator } from "@/components/navigator/navigator";

export const showSearchModal = (initialValue = ""): void =>
  Navigator.showModal({
    screen: "Search",
    title: { id: "search_bar.search", defaultMessage: "Search" },
    passProps: { initialValue },
    navigatorStyle: { barHidden: true },
  });
