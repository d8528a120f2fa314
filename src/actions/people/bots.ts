import { bindClientFunc } from "@/actions/conventions";
import { Vadivi4 } from "@/client/vadivi4";
import { BotTypes } from "@/state/action_types/bots";

export const loadBot = bindClientFunc(Vadivi4.getBot, { received: BotTypes.RECEIVED_BOT_ACCOUNT });
