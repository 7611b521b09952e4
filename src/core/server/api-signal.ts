/** Failures that are a signal rather than a message. */
export const ApiSignal = {
  /** There is no usable login. */
  NEED_LOGIN: 'SYSTEM:API:NEED_LOGIN',
} as const;
