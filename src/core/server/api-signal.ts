/** Failures that are a signal rather than a message. */
export const ApiSignal = {
  /** There is no usable login. */
  NEED_LOGIN: 'SYSTEM:API:NEED_LOGIN',
  /** Whoever asked has logged out: nobody waits for the answer. */
  LOGIN_ENDED: 'SYSTEM:API:LOGIN_ENDED',
} as const;
