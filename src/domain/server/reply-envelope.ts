/** What a dealership server answers. A truthy `ret` means that the request failed, for the reason in `msg`. */
export interface ReplyEnvelope<T = unknown> {
  ret?: number | boolean | string;
  msg?: string;
  data?: T;
  /** The number of rows on all pages of a paged query. */
  totalSize?: number;
}
