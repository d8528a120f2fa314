/*
 * Reads screen size, connection, orientation and tablet mode straight from the device state,
 * without memoizing or deriving objects.
 */
import type { StoreState } from "@/state/types/store";

export const getDimensions = (state: StoreState) => state.device.dimension;

export const getConnection = (state: StoreState) => state.device.connection;

export const isLandscape = (state: StoreState) => state.device.orientation === "LANDSCAPE";

export const isTablet = (state: StoreState) => state.device.isTablet;
