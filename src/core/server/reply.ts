import type { ReplyEnvelope } from '@app/domain/server/reply-envelope';
import { withoutNull } from '@app/domain/server/records';
import { generalFailure } from '@app/domain/server/wire';
import { TransportFailure } from './transport';

const noAnswer = () => new TransportFailure(generalFailure, true);

/**
 * What a dealership server has answered. Some gateways send an empty answer. That is enough for a request from which
 * nothing is read; but reading it fails, since it says neither that anything was stored nor that there is nothing to
 * show.
 */
export class Reply<T = unknown> {
  constructor(private readonly received: object | null) {}

  get data(): T | undefined {
    return this.content().data;
  }

  get totalSize(): number | undefined {
    return this.content().totalSize;
  }

  /** The whole reply, for endpoints that don't put their answer under `data`. A bare list may have no rows. */
  content<Content extends object = ReplyEnvelope<T>>(): Content {
    const isEmpty = !Array.isArray(this.received) && !Object.keys(this.received ?? {}).length;
    if (isEmpty) throw noAnswer();
    return this.received as Content;
  }

  /** The whole reply, for endpoints that put several lists at its top level. It fails without any of them. */
  lists<Content extends object>(): Content {
    const lists = withoutNull(this.content<Content>());
    if (!Object.entries(lists).some(([name, list]) => name !== 'data' && typeof list === 'object'))
      throw noAnswer();
    return lists;
  }
}
