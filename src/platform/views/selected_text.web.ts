/** Whether a press has selected text and was no tap. */
export const hasSelectedText = (): boolean => getSelection()?.isCollapsed === false;
