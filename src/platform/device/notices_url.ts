import { defaultServerUrl } from "./default_server_url";

/** The web app brings them, which shares the server's address. */
export const noticesUrl = `${defaultServerUrl}/notices.txt`;
