/** The name by which the Android emulator reaches the machine that it runs on. */
const DEVELOPER_MACHINE = "http://10.0.2.2:8065";

export const defaultServerUrl: string = process.env.EXPO_PUBLIC_SERVER_URL || DEVELOPER_MACHINE;
