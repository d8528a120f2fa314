/*
 * Answers questions about the server as a whole, such as its version, settings, roles and terms of
 * service. Switches in server.config are strings, so one is on only when it equals "true".
 * Answering the terms is the one request here that changes a user.
 */
import { updateUser } from "../accounts";
import { forbidden } from "../api_error";
import { findRoles } from "../permissions";
import { OK, Reply } from "../request";
import { publicRoutes, routes } from "../router";

const DAY_MS = 24 * 60 * 60 * 1000;
/**
 * Reported as a cutoff that moves with the clock: 365 times 86,400,000 ms, or 31,536,000,000 ms,
 * before the moment of the request.
 */
const RETENTION_DAYS = 365;

/**
 * Date.UTC counts months from 0, so the 0 means January.
 */
const TERMS_TIME = Date.UTC(2024, 0, 2);
const TERMS = `# Terms of the Velmora demo

1. Everything here lives in memory and is **gone when the server stops**.
2. Be kind to the people in the channels, though none of them exist.
3. Nothing that you write leaves this machine.`;

export const systemRoutes = [
  ...publicRoutes({
    // Clients learn the version from this answer, and only while it has no Cache-Control.
    "GET /system/ping": ({ server }) => new Reply(OK, { "X-Version-Id": server.version }),
    "GET /config/client": ({ server }) => server.config,
  }),

  ...routes({
    "POST /roles/names": ({ body }) => findRoles(body.texts()),
    "GET /system/timezones": () => Intl.supportedValuesOf("timeZone"),
    "GET /redirect_location": ({ server, query }) => {
      const url = query.get("url") ?? "";
      // An address without a redirect comes back unchanged.
      return { location: server.store.redirects.get(url) ?? url };
    },
    "GET /data_retention/policy": ({ server }) => ({
      message_deletion_enabled: server.config.DataRetentionEnableMessageDeletion === "true",
      message_retention_cutoff: Date.now() - RETENTION_DAYS * DAY_MS,
    }),
    "POST /logs": ({ server, body }) => {
      if (server.config.EnableDeveloper !== "true") {
        throw forbidden("Clients may log here only in developer mode.");
      }
      // At most 1000 characters of a message reach the console, however long it is.
      console.log(`Client: ${body.fields().optionalText("message").slice(0, 1000)}`);
      return OK;
    },
    "GET /terms_of_service": ({ server }) => {
      return { id: server.config.CustomTermsOfServiceId, text: TERMS, create_at: TERMS_TIME };
    },
    "POST /users/:self/terms_of_service": ({ server, userId, body }) => {
      const fields = body.fields();
      const accepted = fields.flag("accepted");
      // Declining overwrites an earlier acceptance with an empty id and the time 0. The id is read
      // from the body only on acceptance, so a refusal may leave it out.
      updateUser(server, userId, {
        terms_of_service_id: accepted ? fields.text("termsOfServiceId") : "",
        terms_of_service_create_at: accepted ? Date.now() : 0,
      });
      return OK;
    },
    "GET /bots/:user": ({ server, params }) => server.store.bot(params.user),
  }),
];
