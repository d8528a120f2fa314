import { bindClientFunc } from "@/actions/conventions";
import { Vadivi4 } from "@/client/vadivi4";
import { BotTypes } from "@/state/action_types/bots";

const { RECEIVED_BOT_ACCOUNT, RECEIVED_BOT_ACCOUNTS } = BotTypes;

const BOTS_CHUNK_SIZE = 20;

export const createBot = bindClientFunc({ clientFunc: Vadivi4.createBot, received: RECEIVED_BOT_ACCOUNT });
export const patchBot = bindClientFunc({ clientFunc: Vadivi4.patchBot, received: RECEIVED_BOT_ACCOUNT });
export const loadBot = bindClientFunc({ clientFunc: Vadivi4.getBot, received: RECEIVED_BOT_ACCOUNT });
export const loadBots = bindClientFunc({
  clientFunc: (page?: number, perPage: number = BOTS_CHUNK_SIZE) =>
    Vadivi4.getBotsIncludeDeleted(page, perPage),
  received: RECEIVED_BOT_ACCOUNTS,
});
export const disableBot = bindClientFunc({ clientFunc: Vadivi4.disableBot, received: RECEIVED_BOT_ACCOUNT });
export const enableBot = bindClientFunc({ clientFunc: Vadivi4.enableBot, received: RECEIVED_BOT_ACCOUNT });
export const assignBot = bindClientFunc({ clientFunc: Vadivi4.assignBot, received: RECEIVED_BOT_ACCOUNT });
