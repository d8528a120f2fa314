import { restClient } from "@/client/rest_client";
import { adminRoutes } from "@/client/routes/admin";
import { channelRoutes } from "@/client/routes/channels";
import { integrationRoutes } from "@/client/routes/integrations";
import { postRoutes } from "@/client/routes/posts";
import { systemRoutes } from "@/client/routes/system";
import { teamRoutes } from "@/client/routes/teams";
import { urls } from "@/client/routes/urls";
import { userRoutes } from "@/client/routes/users";
import { vendorRoutes } from "@/client/routes/vendor";

/** The one client of the chat server. Its request methods may be passed around as plain functions. */
export const Vadivi4 = Object.assign(restClient, {
  ...urls,
  ...systemRoutes,
  ...userRoutes,
  ...teamRoutes,
  ...channelRoutes,
  ...postRoutes,
  ...integrationRoutes,
  ...adminRoutes,
  ...vendorRoutes,
});
