/*
 * Lets a user list, save and delete preferences. Each write turns the whole body into records
 * first, then changes the store record by record, and ends with one event for the batch.
 */
import type { PreferenceRecord } from "@/model/types/preferences";
import { preferenceKey, savePreference } from "../records";
import { type Fields, OK } from "../request";
import { routes } from "../router";

function readPreference(fields: Fields, userId: string): PreferenceRecord {
  // The owner is the route's user, whatever owner the entry itself may name.
  return {
    user_id: userId,
    category: fields.text("category"),
    name: fields.optionalText("name"),
    value: fields.optionalText("value"),
  };
}

export const preferenceRoutes = routes({
  "GET /users/:self/preferences": ({ server, userId }) => {
    return [...server.store.preferences.inRow(userId).values()];
  },
  "PUT /users/:self/preferences": ({ server, userId, body }) => {
    // An entry that throws while it is read stops the request here, before anything has been saved
    // or announced.
    const preferences = body.records().map((fields) => readPreference(fields, userId));
    for (const preference of preferences) {
      savePreference(server.store, preference);
    }
    server.events.preferencesChanged(userId, preferences);
    return OK;
  },
  "POST /users/:self/preferences/delete": ({ server, userId, body }) => {
    const preferences = body.records().map((fields) => readPreference(fields, userId));
    for (const preference of preferences) {
      server.store.preferences.delete(userId, preferenceKey(preference));
    }
    server.events.preferencesDeleted(userId, preferences);
    return OK;
  },
});
