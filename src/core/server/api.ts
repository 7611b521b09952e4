import { inject, Injectable } from '@angular/core';
import type { LoginUser } from '@app/domain/account/login-user';
import type { CompanyServer } from '@app/domain/company/company-server';
import type { ReplyEnvelope } from '@app/domain/server/reply-envelope';
import {
  buildParams,
  buildQuery,
  generalFailure,
  refusalOf,
  toHeader,
  type Parameters,
} from '@app/domain/server/wire';
import { Device } from '@app/phone/device';
import { Push } from '@app/phone/push';
import { explanationOf } from '@app/phone/plugin-failures';
import { closeOverlays } from '../navigation/overlays';
import { PageOpener } from '../navigation/page-opener';
import { Session } from '../session/session';
import { Toasts } from '../ui/toasts';
import { ApiSignal } from './api-signal';
import { AppErrorReporter } from './app-error-reporter';
import { exchange, fetchFile, requestTimeout, TransportFailure } from './transport';

const loginExpired = '您没有登录或会话已超时';
/** Requests that fail together lead to the login page once. */
const loginRedirectPause = 20_000;

type Method = 'GET' | 'POST' | 'PUT' | 'DELETE';

/** Sends requests to one company's server. They fail with a text for the user, with `NEED_LOGIN` or with an error. */
export interface CompanyClient {
  get<T>(path: string, parameters?: Parameters): Promise<ReplyEnvelope<T>>;
  post<T>(path: string, parameters?: Parameters): Promise<ReplyEnvelope<T>>;
}

/** The one way to talk to the dealership server of the current company. */
@Injectable({ providedIn: 'root' })
export class Api implements CompanyClient {
  private readonly session = inject(Session);
  private readonly device = inject(Device);
  private readonly push = inject(Push);
  private readonly pages = inject(PageOpener);
  private readonly toasts = inject(Toasts);
  private readonly reporter = inject(AppErrorReporter);

  private lastLoginRedirect?: number;
  /** How many login pages have come and gone. */
  private loginPages = 0;
  private underWay = 0;

  get<T>(path: string, parameters?: Parameters): Promise<ReplyEnvelope<T>> {
    return this.request('GET', path, parameters);
  }

  post<T>(path: string, parameters?: Parameters): Promise<ReplyEnvelope<T>> {
    return this.request('POST', path, parameters);
  }

  /** What lies behind a path, as it is. Answers to questions go before it. */
  async getFile(path: string, parameters: Parameters, signal?: AbortSignal): Promise<Blob> {
    const address = `${addressOf(this.session.companyServer(), path)}?${buildQuery(parameters)}`;
    return fetchFile(address, {
      headers: await this.buildHeadersObj(this.session.user()),
      credentials: 'include',
      priority: 'low',
      signal,
    });
  }

  /** A client for a certain company. Without a user it sends no number and no password. */
  at(company: CompanyServer, user: LoginUser | null = null): CompanyClient {
    return {
      get: (path, parameters) => this.send(company, user, 'GET', path, parameters),
      post: (path, parameters) => this.send(company, user, 'POST', path, parameters),
    };
  }

  put<T>(path: string, parameters?: Parameters): Promise<ReplyEnvelope<T>> {
    return this.request('PUT', path, parameters);
  }

  delete<T>(path: string): Promise<ReplyEnvelope<T>> {
    return this.request('DELETE', path);
  }

  /** Sends a body as it stands, without headers or login; servers know it as a short PUT. */
  async patch<T>(path: string, body: string): Promise<ReplyEnvelope<T>> {
    return accept(
      await exchange(addressOf(this.session.companyServer(), path), { method: 'PUT', body }, 3000),
    );
  }

  /** For what takes several requests: they go out for the login that holds now, and stop when it ends. */
  forThisLogin(): CompanyClient {
    const checkLogin = this.session.watchLogin();
    return {
      get: (path, parameters) => this.ask(checkLogin, 'GET', path, parameters),
      post: (path, parameters) => this.ask(checkLogin, 'POST', path, parameters),
    };
  }

  private async request<T>(method: Method, path: string, parameters?: Parameters): Promise<ReplyEnvelope<T>> {
    if (!this.session.companyServer()) await this.session.init();
    return this.ask(this.session.watchLogin(), method, path, parameters);
  }

  /** What still comes back for a login that has ended is dropped. */
  private async ask<T>(checkLogin: () => void, method: Method, path: string, parameters?: Parameters) {
    checkLogin();
    const { companyServer, user } = this.session;
    const { loginPages } = this;
    this.underWay++;
    try {
      return await this.send<T>(companyServer(), user(), method, path, parameters);
    } catch (failure) {
      // The user has been asked for this login already.
      throw failure === loginExpired && loginPages !== this.loginPages ? ApiSignal.LOGIN_ENDED : failure;
    } finally {
      this.underWay--;
      checkLogin();
    }
  }

  /**
   * For what is only kept for later: it would take the place of what somebody waits for, since a browser sends a server no
   * more than six requests at a time.
   */
  async whenQuiet(): Promise<void> {
    do await new Promise((resolve) => setTimeout(resolve, 1000));
    while (this.underWay);
  }

  private async send<T>(
    company: CompanyServer | null,
    user: LoginUser | null,
    method: Method,
    path: string,
    parameters: Parameters = {},
  ): Promise<ReplyEnvelope<T>> {
    const address = addressOf(company, path);
    const request: RequestInit = {
      method,
      headers: await this.buildHeadersObj(user),
      credentials: 'include',
    };
    if (method === 'GET') {
      return accept(
        await exchange(`${address}?${buildQuery({ OS: 'H5', ...parameters })}`, request, requestTimeout),
      );
    }
    if (method !== 'DELETE') request.body = buildParams({ ...parameters, OS: 'H5' });
    return accept(await exchange(address, request, method === 'POST' ? requestTimeout : undefined));
  }

  /** The headers of every request: which phone, and who at which unit where someone is logged in. */
  async buildHeadersObj(user: LoginUser | null): Promise<Record<string, string>> {
    const headers: Record<string, unknown> = {
      'Content-Type': 'application/x-www-form-urlencoded',
      jpushId: this.push.registrationId(),
      token: await this.getToken(),
      // Servers know it without the blanks that people type around it.
      userNo: user?.userNo.trim(),
      password: user?.password,
      stationId: user?.stationId,
      departmentId: user?.departmentId,
      OS: 'H5',
    };
    const texts = Object.entries(headers).filter(
      (header): header is [string, string] => typeof header[1] === 'string',
    );
    return Object.fromEntries(texts.map(([name, value]) => [name, toHeader(value)]));
  }

  async getToken(): Promise<string> {
    return (await this.device.getInfo()).id;
  }

  /**
   * Where nearly every request's failure ends: one clear message, and the way to the login page when it is needed. What
   * refuses the user's own work may name the fields that it is about.
   */
  readonly defaultCatchHandler = async (
    failure: unknown,
    kind: 'refuse' | 'tell' = 'tell',
  ): Promise<void> => {
    if (!failure) return;
    if (failure === ApiSignal.NEED_LOGIN) {
      if (!this.pages.isShown('LoginPage')) await this.pages.setRoot('LoginPage');
    } else if (failure === loginExpired) {
      await this.askForLogin();
    } else {
      this.showFailure(failure, kind);
    }
  };

  readonly showFailure = (failure: unknown, kind: 'refuse' | 'tell' = 'tell'): void => {
    if (failure === ApiSignal.LOGIN_ENDED) return;
    if (typeof failure !== 'string') void this.reporter.handleError(failure);
    this.toasts[kind](messageOf(failure));
  };

  private async askForLogin(): Promise<void> {
    const now = Date.now();
    if (this.lastLoginRedirect && now - this.lastLoginRedirect <= loginRedirectPause) return;
    this.lastLoginRedirect = now;
    // A late reply must not take away the page into which the user is typing.
    if (this.pages.isShown('LoginPage')) return;
    this.toasts.show(loginExpired);
    if (document.querySelector('ion-modal')) {
      // There may be a form in it, which waits beneath. It may also be just opening.
      this.pages.modal('LoginPage');
    } else {
      await closeOverlays();
      await this.pages.pushOnRoot('LoginPage');
    }
  }

  /** After a login, and when its page is left without one, the next expiry counts anew. */
  forgetLoginRedirect(): void {
    this.loginPages++;
    this.lastLoginRedirect = undefined;
  }
}

/** Such a failure leads to the login page or to nothing, whatever was being done. */
export function concernsLogin(failure: unknown): boolean {
  return failure === ApiSignal.LOGIN_ENDED || failure === ApiSignal.NEED_LOGIN || failure === loginExpired;
}

/** Whether `defaultCatchHandler` has more to say than that something failed. */
export function speaksForItself(failure: unknown): boolean {
  return concernsLogin(failure) || !!explanationOf(failure);
}

/** Paths begin with a slash of their own. Servers know the address in this form. */
function addressOf(company: CompanyServer | null, path: string): string {
  if (!company?.serverUrl) throw new TransportFailure(generalFailure);
  return `${company.serverUrl}/${path}`;
}

/** An empty reply is an answer without data. */
function accept<T>(reply: ReplyEnvelope<T> | null): ReplyEnvelope<T> | Promise<never> {
  const refusal = refusalOf(reply);
  return refusal === null ? (reply ?? {}) : Promise.reject(refusal);
}

/** Other errors speak to developers, even if they quote a Chinese name from the code. */
function messageOf(failure: unknown): string {
  if (typeof failure === 'string') return failure;
  const message = failure instanceof TransportFailure ? failure.message : (explanationOf(failure) ?? '');
  return /\p{Script=Han}/u.test(message) ? message : generalFailure;
}
