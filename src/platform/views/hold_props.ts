/** For a pressable that opens something when it is held. */
export const holdProps = (open: () => void) => ({ onLongPress: open });
