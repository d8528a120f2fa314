/*
 * Turns the actions of an attachment into controls: "select" becomes a menu, any other type a
 * button. Incomplete actions are dropped before that. Both controls dispatch the answer and raise
 * an alert on an error, but the menu also reads its choice back from the store.
 */
import { View } from "react-native";
import { selectAttachmentMenuAction } from "@/actions/integrations/integrations";
import { alertError } from "@/components/alert_host/error_alerts";
import { ActionButton } from "@/components/embeds/action_button";
import { SelectorField } from "@/components/form/selector_field";
import { useDispatch, useSelector } from "@/components/store_hooks";
import type { ChoiceOption } from "@/model/types/integrations";
import type { AttachmentActionRecord } from "@/model/types/posts";
import { getSubmittedMenuAction } from "@/selectors/integrations";
import { toName } from "@/utils/visible_text";

interface ActionProps {
  /** Without an id nobody could be told of the press. */
  action: AttachmentActionRecord & { id: string; name: string };
  postId: string;
}

/**
 * Empty strings fail as well as missing ones, so an action with the id "a1" and the name "" is
 * left out. The type guard lets the code below use both as plain strings.
 */
const isWhole = (action: AttachmentActionRecord): action is ActionProps["action"] =>
  Boolean(action.id && action.name);

interface AttachmentActionsProps {
  /**
   * The ids serve as React keys, so they must differ within one list.
   */
  actions: readonly AttachmentActionRecord[];
  postId: string;
}

/** The buttons and menus with which people answer an integration. */
export const AttachmentActions = ({ actions, postId }: AttachmentActionsProps) =>
  actions.filter(isWhole).map((action) => (
    <View key={action.id} style={{ marginTop: 5 }}>
      {action.type === "select" ? (
        <ActionMenu action={action} postId={postId} />
      ) : (
        <ActionButton {...action} postId={postId} />
      )}
    </View>
  ));

/**
 * A component of its own because it calls hooks, which must not run inside the loop over the
 * actions.
 */
function ActionMenu({ action, postId }: ActionProps) {
  const { id, name, data_source, options, default_option } = action;
  const dispatch = useDispatch();
  // Looked up by post and action together. No copy is kept here, so the field changes when the
  // store does.
  const chosen = useSelector((state) => getSubmittedMenuAction(state, postId, id));
  const choose = async ({ text, value }: ChoiceOption) => {
    const { error } = await dispatch(selectAttachmentMenuAction(postId, id, text, value));
    if (error) {
      alertError(toName(name), error);
    }
  };
  // A submitted choice goes before the default. With the values "a" and "b" and the default "b",
  // the second option shows until something is chosen. Without `options` no default can be found,
  // and nothing is selected.
  return (
    <SelectorField
      placeholder={name}
      dataSource={data_source}
      options={options}
      selected={chosen ?? options?.find(({ value }) => value === default_option)}
      onSelected={choose}
    />
  );
}
