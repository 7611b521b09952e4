/** The state of something that is asked of a server. Its members are functions, so signals can be used for them. */
export interface AnswerState {
  /** The user waits for the answer. */
  readonly isLoading: () => boolean;
  /** The request failed, and there is no earlier answer to show. */
  readonly hasFailed: () => boolean;
  /** The request failed because the user has no right to see the answer. Asking again won't help. */
  readonly isForbidden: () => boolean;
  /** The answer has come and is empty. */
  readonly empty: () => boolean;
  /** Asks again after a failure, or for the first time if nobody has asked yet. */
  retry(): void;
}

/** A value that comes from the server, or is known anyway, with its state. */
export interface Answer<Value> extends AnswerState {
  readonly value: () => Value | undefined;
}

/** Wraps a known value, for places that also take a value from the server. */
export function known<Value>(value: Value): Answer<Value> {
  const no = () => false;
  return {
    value: () => value,
    isLoading: no,
    hasFailed: no,
    isForbidden: no,
    empty: no,
    retry: () => undefined,
  };
}

/** An answer made from another one, such as the options in some base data. */
export function derive<Value, Derived>(
  answer: Answer<Value>,
  from: (value: Value) => Derived,
): Answer<Derived> {
  const value = () => {
    const known = answer.value();
    return known === undefined ? undefined : from(known);
  };
  return {
    value,
    isLoading: answer.isLoading,
    hasFailed: answer.hasFailed,
    isForbidden: answer.isForbidden,
    empty: () => !(value() as { length?: number } | undefined)?.length && !!answer.value(),
    retry: () => answer.retry(),
  };
}
