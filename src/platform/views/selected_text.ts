/** Whether a press has selected text and was no tap. A phone selects otherwise. */
export const hasSelectedText = (): boolean => false;
