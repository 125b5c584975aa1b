const kinds = [TypeError, RangeError, ReferenceError, SyntaxError, DOMException]

/** Such an error speaks to developers ("Cannot destructure property …"), so its message is no text for customers. */
export const isEngineError = (failure: unknown): boolean => kinds.some((kind) => failure instanceof kind)
