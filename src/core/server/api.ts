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
import { Reply } from './reply';
import { AppErrorReporter } from './app-error-reporter';
import { exchange, fetchFile, requestTimeout, TransportFailure } from './transport';

const loginExpired = '您没有登录或会话已超时';
/** In milliseconds. Requests that fail together open the login page only once. */
const loginRedirectPause = 20_000;

type Method = 'GET' | 'POST' | 'PUT' | 'DELETE';

/** Sends requests to one company's server. They fail with a text for the user, with `NEED_LOGIN` or with an error. */
export interface CompanyClient {
  get<T>(path: string, parameters?: Parameters): Promise<Reply<T>>;
  post<T>(path: string, parameters?: Parameters): Promise<Reply<T>>;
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
  /** How many times a login page has been closed, with or without a login. */
  private loginPages = 0;
  private underWay = 0;

  get<T>(path: string, parameters?: Parameters): Promise<Reply<T>> {
    return this.request('GET', path, parameters);
  }

  post<T>(path: string, parameters?: Parameters): Promise<Reply<T>> {
    return this.request('POST', path, parameters);
  }

  /** Gives the file behind a path. Other requests have priority over it. */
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

  put<T>(path: string, parameters?: Parameters): Promise<Reply<T>> {
    return this.request('PUT', path, parameters);
  }

  delete<T>(path: string): Promise<Reply<T>> {
    return this.request('DELETE', path);
  }

  /** Sends a body unchanged, without headers or login. Servers expect a PUT. The time-out is short. */
  async patch<T>(path: string, body: string): Promise<Reply<T>> {
    return accept(
      await exchange(addressOf(this.session.companyServer(), path), { method: 'PUT', body }, 3000),
    );
  }

  /** For tasks of several requests. The requests are only sent, and only succeed, while the current login lasts. */
  forThisLogin(): CompanyClient {
    const checkLogin = this.session.watchLogin();
    return {
      get: (path, parameters) => this.ask(checkLogin, 'GET', path, parameters),
      post: (path, parameters) => this.ask(checkLogin, 'POST', path, parameters),
    };
  }

  private async request<T>(method: Method, path: string, parameters?: Parameters): Promise<Reply<T>> {
    if (!this.session.companyServer()) await this.session.init();
    return this.ask(this.session.watchLogin(), method, path, parameters);
  }

  /** Fails with `LOGIN_ENDED` if the login ends before the answer has come. */
  private async ask<T>(checkLogin: () => void, method: Method, path: string, parameters?: Parameters) {
    checkLogin();
    const { companyServer, user } = this.session;
    const { loginPages } = this;
    this.underWay++;
    try {
      return await this.send<T>(companyServer(), user(), method, path, parameters);
    } catch (failure) {
      // A login page has been shown and closed since this request was sent, so the user isn't asked again.
      throw failure === loginExpired && loginPages !== this.loginPages ? ApiSignal.LOGIN_ENDED : failure;
    } finally {
      this.underWay--;
      checkLogin();
    }
  }

  /**
   * Waits until no request is under way. Data that is only loaded for later would hold up what the user waits for,
   * since a browser sends a server no more than six requests at a time.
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
  ): Promise<Reply<T>> {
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

  /** The headers of every request. They name the phone, and also the user and his unit if somebody is logged in. */
  async buildHeadersObj(user: LoginUser | null): Promise<Record<string, string>> {
    const headers: Record<string, unknown> = {
      'Content-Type': 'application/x-www-form-urlencoded',
      jpushId: this.push.registrationId(),
      token: await this.getToken(),
      // Servers know the number without the blanks that people type around it.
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
   * Handles nearly every failed request: shows one clear message, or opens the login page if that is needed. With
   * 'refuse', for a task that the user has started, the form also marks the fields that the message names.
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
      // The modal may hold a form, so it stays open beneath the login page. One that is still opening counts too.
      this.pages.modal('LoginPage');
    } else {
      await closeOverlays();
      await this.pages.pushOnRoot('LoginPage');
    }
  }

  /**
   * Called after a login, and when the login page is closed without one. The next expired login then opens the page at
   * once.
   */
  forgetLoginRedirect(): void {
    this.loginPages++;
    this.lastLoginRedirect = undefined;
  }
}

/** Whether a failure is about the login and not about the task that has failed. */
export function concernsLogin(failure: unknown): boolean {
  return failure === ApiSignal.LOGIN_ENDED || failure === ApiSignal.NEED_LOGIN || failure === loginExpired;
}

/** Whether `defaultCatchHandler` has more to say than that something failed. */
export function speaksForItself(failure: unknown): boolean {
  return concernsLogin(failure) || !!explanationOf(failure);
}

/** Paths begin with a slash of their own, so the address has two. Servers expect it like this. */
function addressOf(company: CompanyServer | null, path: string): string {
  if (!company?.serverUrl) throw new TransportFailure(generalFailure);
  return `${company.serverUrl}/${path}`;
}

function accept<T>(reply: ReplyEnvelope<T> | null): Reply<T> | Promise<never> {
  const refusal = refusalOf(reply);
  return refusal === null ? new Reply<T>(reply) : Promise.reject(refusal);
}

/** The messages of other errors are for developers, even if they quote a Chinese name from the code. */
function messageOf(failure: unknown): string {
  if (typeof failure === 'string') return failure;
  const message = failure instanceof TransportFailure ? failure.message : (explanationOf(failure) ?? '');
  return /\p{Script=Han}/u.test(message) ? message : generalFailure;
}
