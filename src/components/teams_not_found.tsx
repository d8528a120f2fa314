import { FailedNetworkAction } from "@/components/failed_network_action";

const TITLE = { id: "error.team_not_found.title", defaultMessage: "Team Not Found" };
const DESCRIPTION = {
  id: "mobile.failed_network_action.shortDescription",
  defaultMessage: "Make sure you have an active connection and try again.",
};

/** Takes the place of teams that could not be loaded. */
export const TeamsNotFound = ({ onRetry }: { onRetry: () => void }) => (
  <FailedNetworkAction errorTitle={TITLE} errorDescription={DESCRIPTION} onRetry={onRetry} />
);
