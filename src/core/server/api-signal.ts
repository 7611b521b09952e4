/** Failures that the code reacts to, rather than messages for the user. */
export const ApiSignal = {
  /** There is no usable login. */
  NEED_LOGIN: 'SYSTEM:API:NEED_LOGIN',
  /** The user has logged out since the request, so nobody waits for the answer. */
  LOGIN_ENDED: 'SYSTEM:API:LOGIN_ENDED',
} as const;
