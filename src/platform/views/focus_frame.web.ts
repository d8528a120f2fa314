/** For the view around a text field: the page's styles let it show that the field has the focus. */
export const focusFrame: object = { dataSet: { field: true } };
