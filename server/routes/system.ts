import { findRoles } from "../permissions";
import { OK, Reply } from "../request";
import { publicRoutes, routes } from "../router";

export const systemRoutes = [
  ...publicRoutes({
    // Clients learn the version from this answer, and only while it has no Cache-Control.
    "GET /system/ping": ({ server }) => new Reply(OK, { "X-Version-Id": server.version }),
    "GET /config/client": ({ server }) => server.config,
  }),

  ...routes({
    "POST /roles/names": ({ body }) => findRoles(body.texts()),
    "GET /system/timezones": () => Intl.supportedValuesOf("timeZone"),
  }),
];
