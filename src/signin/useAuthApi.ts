import axios, { CanceledError, isAxiosError, isCancel } from 'axios';
import { useRef, useState } from 'react';
import { lookUpBaseUrl } from '@/core/api/serviceAddress';
import { AUTH_REQUEST_TIMEOUT, parseRefreshResponse } from '@/core/api/tokenRefresh';
import { assertFromService } from '@/core/api/validateReply';
import { clientErrorStatus, isOutcomeUnknown } from '@/core/api/writeOutcome';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { assertAccountSession, captureAccountSession } from '@/core/session/accountSession';
import { useAuth } from '@/core/session/useAuth';
import { authErrorText, getFieldErrors } from './authErrors';

type Registration = {
  name: string;
  email: string;
  password: string;
  terms_accepted: boolean;
  data_processing_consent: boolean;
};

type State = {
  loading: boolean;
  error: string | null;
  /** Validation errors by the field's name in the request. */
  fieldErrors: Record<string, string>;
};

const idle: State = { loading: false, error: null, fieldErrors: {} };

/** The requests of a user who isn't signed in. They run one at a time, and a failure stays in `error`. */
export function useAuthApi() {
  const [state, setState] = useState(idle);
  const running = useRef<Promise<void>>(undefined);

  async function run(send: () => Promise<void>, explain: (failure: unknown) => string) {
    setState({ ...idle, loading: true });
    try {
      await send();
    } catch (failure) {
      running.current = undefined;
      // Another sign-in has replaced this one, so nobody waits for its outcome.
      setState(isCancel(failure) ? idle : toErrorState(failure, explain(failure)));
      throw failure;
    }
    running.current = undefined;
    setState(idle);
  }

  /** A second press during a request gets the outcome of that request. */
  function runOnce(send: () => Promise<void>, explain: (failure: unknown) => string) {
    running.current ??= run(send, explain);
    return running.current;
  }

  return {
    ...state,
    login: (email: string, password: string) =>
      runOnce(
        () => openAccount('/auth/login', { email, password }),
        (failure) => authErrorText(failure, 'Не получилось войти. Попробуйте ещё раз'),
      ),
    register: (fields: Registration) =>
      runOnce(
        () => registerIdempotently(fields),
        (failure) => authErrorText(failure, 'Не получилось зарегистрироваться. Попробуйте ещё раз'),
      ),
    requestPasswordCode: (email: string) =>
      runOnce(async () => {
        await post('/auth/password/forgot', { email });
      }, extractErrorMessage),
    resetPassword: (email: string, code: string, new_password: string) =>
      runOnce(async () => {
        await post('/auth/password/reset', { email, code, new_password });
      }, explainReset),
    clearError: () => setState(idle),
  };
}

const PASSWORD_UNKNOWN_TEXT =
  'Не удалось узнать, сменился ли пароль. Попробуйте войти с новым, а если не выйдет, запросите код ещё раз';

const explainReset = (failure: unknown) =>
  isOutcomeUnknown(failure) ? PASSWORD_UNKNOWN_TEXT : extractErrorMessage(failure);

/**
 * Makes the registration idempotent. If its outcome is unknown, or the address is taken, an earlier reply
 * may have been lost: then a login with the same data opens the account that exists.
 */
async function registerIdempotently(fields: Registration): Promise<void> {
  try {
    await openAccount('/auth/register', fields);
  } catch (failure) {
    if (!isOutcomeUnknown(failure) && clientErrorStatus(failure) !== 409) throw failure;
    const { email, password } = fields;
    await openAccount('/auth/login', { email, password }).catch((error) => {
      throw isCancel(error) ? error : failure;
    });
  }
}

function toErrorState(failure: unknown, error: string): State {
  const isEmailTaken = isAxiosError(failure) && failure.response?.status === 409;
  return {
    loading: false,
    error,
    fieldErrors: isEmailTaken ? { email: error } : getFieldErrors(failure),
  };
}

async function post(path: string, body: object, check?: () => void): Promise<unknown> {
  const baseURL = `${await lookUpBaseUrl()}/api/v1`;
  check?.();
  const config = { baseURL, timeout: AUTH_REQUEST_TIMEOUT, _anyReply: true };
  const reply = await axios.post(path, body, config);
  check?.();
  assertFromService(reply);
  return reply.data;
}

/** Number of the latest sign-in. An earlier one that still runs must not decide whose account opens. */
let latestAttempt = 0;

async function openAccount(path: string, body: object): Promise<void> {
  const session = captureAccountSession();
  latestAttempt += 1;
  const attempt = latestAttempt;
  const reply = await post(path, body, () => {
    assertAccountSession(session);
    if (attempt !== latestAttempt) throw new CanceledError('Another sign-in has begun');
  });
  const tokens = parseRefreshResponse(reply);
  if (!tokens) throw new Error('Неизвестная ошибка');
  await useAuth.getState().setTokens(tokens.accessToken, tokens.refreshToken);
}
