import { Posts } from "@/model/constants/posts";
import { WebsocketEvents } from "@/model/constants/websocket";
import { isPostPendingOrFailed } from "@/model/posts/post_utils";
import { getMyChannelMemberships, getTeamMemberships } from "@/selectors/common";
import { getPost, getReactionsForPosts } from "@/selectors/posts";
import { AdminTypes } from "@/state/action_types/admin";
import { ChannelTypes } from "@/state/action_types/channels";
import { ChatAccessRuleTypes } from "@/state/action_types/chat_access_rules";
import { ContactTypes } from "@/state/action_types/contacts";
import { EmojiTypes } from "@/state/action_types/emojis";
import { GeneralTypes } from "@/state/action_types/general";
import { IntegrationTypes } from "@/state/action_types/integrations";
import { PostTypes } from "@/state/action_types/posts";
import { PreferenceTypes } from "@/state/action_types/preferences";
import { RoleTypes } from "@/state/action_types/roles";
import { SearchTypes } from "@/state/action_types/search";
import { TeamTypes } from "@/state/action_types/teams";
import { UserTypes } from "@/state/action_types/users";
import { batchActions, isBatch } from "@/state/batch_actions";
import type { ActionRecord, ActionType, BatchRecord } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";

interface Subject {
  news: readonly ActionType[];
  answers: readonly ActionType[];
}

/** The records that tell of news, and those that store answers about the same things. Live events use the former alone. */
const SUBJECTS = {
  posts: {
    news: [
      PostTypes.RECEIVED_POST,
      PostTypes.POST_DELETED,
      PostTypes.RECEIVED_REACTION,
      PostTypes.REACTION_DELETED,
    ],
    answers: [
      PostTypes.RECEIVED_POST,
      PostTypes.RECEIVED_POSTS,
      PostTypes.RECEIVED_REACTION,
      PostTypes.RECEIVED_REACTIONS,
      PostTypes.REACTION_DELETED,
    ],
  },
  channels: {
    news: [ChannelTypes.RECEIVED_CHANNEL, ChannelTypes.RECEIVED_CHANNEL_DELETED, ChannelTypes.LEAVE_CHANNEL],
    answers: [
      ChannelTypes.RECEIVED_CHANNEL,
      ChannelTypes.RECEIVED_CHANNELS,
      ChannelTypes.RECEIVED_ALL_CHANNELS,
    ],
  },
  memberships: {
    news: [
      ChannelTypes.RECEIVED_MY_CHANNEL_MEMBER,
      ChannelTypes.RECEIVED_CHANNEL_PROPS,
      ChannelTypes.LEAVE_CHANNEL,
    ],
    answers: [
      ChannelTypes.RECEIVED_MY_CHANNEL_MEMBER,
      ChannelTypes.RECEIVED_MY_CHANNEL_MEMBERS,
      ChannelTypes.RECEIVED_CHANNEL_PROPS,
    ],
  },
  channelMembers: {
    news: [ChannelTypes.CHANNEL_MEMBER_ADDED, ChannelTypes.CHANNEL_MEMBER_REMOVED],
    answers: [UserTypes.RECEIVED_PROFILES_LIST_IN_CHANNEL, UserTypes.RECEIVED_PROFILES_LIST_NOT_IN_CHANNEL],
  },
  teams: {
    news: [TeamTypes.RECEIVED_TEAM, TeamTypes.UPDATED_TEAM, TeamTypes.LEAVE_TEAM],
    answers: [
      TeamTypes.RECEIVED_TEAM,
      TeamTypes.RECEIVED_TEAMS_LIST,
      TeamTypes.RECEIVED_MY_TEAM_MEMBERS,
      TeamTypes.RECEIVED_MY_TEAM_UNREADS,
    ],
  },
  people: {
    news: [UserTypes.RECEIVED_PROFILES],
    answers: [UserTypes.RECEIVED_PROFILE, UserTypes.RECEIVED_PROFILES, UserTypes.RECEIVED_PROFILES_LIST],
  },
  statuses: {
    news: [UserTypes.RECEIVED_STATUS, UserTypes.RECEIVED_STATUSES],
    answers: [UserTypes.RECEIVED_STATUS, UserTypes.RECEIVED_STATUSES],
  },
  roles: {
    news: [RoleTypes.RECEIVED_ROLE, RoleTypes.ROLE_DELETED],
    answers: [RoleTypes.RECEIVED_ROLE, RoleTypes.RECEIVED_ROLES],
  },
  preferences: {
    news: [PreferenceTypes.RECEIVED_PREFERENCES, PreferenceTypes.DELETED_PREFERENCES],
    answers: [PreferenceTypes.RECEIVED_ALL_PREFERENCES, SearchTypes.RECEIVED_SEARCH_FLAGGED_POSTS],
  },
  emojis: {
    news: [EmojiTypes.RECEIVED_CUSTOM_EMOJI],
    answers: [EmojiTypes.RECEIVED_CUSTOM_EMOJIS, EmojiTypes.CUSTOM_EMOJI_DOES_NOT_EXIST],
  },
  server: {
    news: [GeneralTypes.CLIENT_CONFIG_RECEIVED, AdminTypes.RECEIVED_PLUGIN_STATUSES],
    answers: [GeneralTypes.CLIENT_CONFIG_RECEIVED, AdminTypes.RECEIVED_PLUGIN_STATUSES],
  },
  chatAccessRules: {
    news: [
      ChatAccessRuleTypes.OUTSIDE_MODE_CHANGE,
      ChatAccessRuleTypes.UPDATE_CHAT_ACCESS_RULE_PRESENCE_RECEIVED,
    ],
    answers: [
      ChatAccessRuleTypes.GET_CHAT_ACCESS_RULES_RECEIVED,
      ContactTypes.RECEIVED_CHAT_ACCESS_RULES_LIST,
    ],
  },
  /** No answer tells of these. */
  moments: {
    news: [WebsocketEvents.TYPING, IntegrationTypes.RECEIVED_DIALOG, ChannelTypes.SELECT_CHANNEL],
    answers: [],
  },
} as const satisfies Record<string, Subject>;

type NewsType = (typeof SUBJECTS)[keyof typeof SUBJECTS]["news"][number];

export type News<Type extends NewsType = NewsType> = ActionRecord<Type>;

const subjects: readonly Subject[] = Object.values(SUBJECTS);

/** By the type of the news, those of the answers that they are laid over. */
const answersByNews = new Map(
  subjects.flatMap(({ news }) =>
    news.map((type) => {
      const concerned = subjects.filter((subject) => subject.news.includes(type));
      return [type, new Set(concerned.flatMap(({ answers }) => answers))];
    }),
  ),
);

/** No answer tells of a post that the server doesn't have, so none can undo what becomes of it. */
const isOnlyHere = (record: ActionRecord): boolean =>
  record.type === PostTypes.RECEIVED_POST && isPostPendingOrFailed(record.data);

const findNews = (records: readonly ActionRecord[]): News[] =>
  records.filter((record): record is News => answersByNews.has(record.type) && !isOnlyHere(record));

interface Question {
  number: number;
  /** In the order of their arrival. */
  news: Set<News>;
  onClose: (() => void)[];
}

let lastNumber = 0;

/** What the server has yet to answer. */
const openQuestions = new Set<Question>();

/** Resolves once the server has answered all that it is being asked now. */
export const whenAnswered = (): Promise<unknown> =>
  Promise.all([...openQuestions].map(({ onClose }) => new Promise<void>((resolve) => onClose.push(resolve))));

/** An answer is news only to those who have asked before: later answers know more. */
function note(news: Iterable<News>, answered = Number.POSITIVE_INFINITY): void {
  for (const question of openQuestions) {
    if (question.number < answered) {
      for (const record of news) {
        question.news.delete(record);
        question.news.add(record);
      }
    }
  }
}

const unpack = (record: ActionRecord | BatchRecord): ActionRecord[] =>
  isBatch(record) ? record.payload.flatMap(unpack) : [record];

/** To be told of all that is stored, whoever has changed it. */
export function noteNews(record: ActionRecord | BatchRecord): void {
  if (openQuestions.size > 0 && !(isBatch(record) && record.meta.isAnswer)) {
    note(findNews(unpack(record)));
  }
}

function hasReaction(state: StoreState, { post_id, user_id, emoji_name }: News<"REACTION_DELETED">["data"]) {
  const reactions = Object.values(getReactionsForPosts(state)[post_id] ?? {});
  return reactions.some((held) => held.user_id === user_id && held.emoji_name === emoji_name);
}

/**
 * What the news have come to by now: what they tell of may have gone or come back since, and counts have gone on. That
 * must not happen over again.
 */
function repeat(state: StoreState, news: News): ActionRecord[] {
  const members = getMyChannelMemberships(state);
  switch (news.type) {
    case PostTypes.POST_DELETED: {
      const post = getPost(state, news.data.id);
      if (!post) {
        // What was never seen leaves no stub.
        return [{ type: PostTypes.POST_REMOVED, data: news.data }];
      }
      return post.state === Posts.POST_DELETED ? [news] : [];
    }
    case PostTypes.RECEIVED_REACTION:
      return hasReaction(state, news.data) ? [news] : [];
    case PostTypes.REACTION_DELETED:
      return hasReaction(state, news.data) ? [] : [news];
    case ChannelTypes.RECEIVED_MY_CHANNEL_MEMBER: {
      const data = members[news.data.channel_id];
      return data ? [{ ...news, data }] : [];
    }
    case ChannelTypes.LEAVE_CHANNEL:
      return members[news.data.id] ? [] : [news];
    case TeamTypes.LEAVE_TEAM:
      return getTeamMemberships(state)[news.data?.id ?? ""] ? [] : [news];
    default:
      return [news];
  }
}

/** To be opened before the server is asked, and closed once it has answered. */
export function openQuestion({ offline }: StoreState) {
  lastNumber += 1;
  // The server may not have heard yet of what has been changed here.
  const question: Question = {
    number: lastNumber,
    news: new Set(findNews(offline.outbox)),
    onClose: [],
  };
  openQuestions.add(question);
  return {
    close(): void {
      openQuestions.delete(question);
      for (const notify of question.onClose) {
        notify();
      }
    },

    /** Stores the answer, and over it what has become known since the question, in one step. */
    answer(records: ActionRecord[], state: StoreState): BatchRecord {
      const news = [...question.news].filter((each) =>
        records.some(({ type }) => answersByNews.get(each.type)?.has(type)),
      );
      note([...findNews(records), ...news], question.number);
      const batch = batchActions([...records, ...news.flatMap((each) => repeat(state, each))]);
      return { ...batch, meta: { batch: true, isAnswer: true } };
    },
  };
}
