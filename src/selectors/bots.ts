import type { StoreState } from "@/state/types/store";

/** By the id of the user as whom the bot writes. */
export const getBotAccounts = (state: StoreState) => state.entities.bots.accounts;
