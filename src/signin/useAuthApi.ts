import axios, { CanceledError, isAxiosError, isCancel } from 'axios';
import { useRef, useState } from 'react';
import { clientErrorStatus, isOutcomeUnknown } from '@/core/api/outcome';
import { lookUpBaseUrl } from '@/core/api/serviceAddress';
import { AUTH_REQUEST_TIMEOUT, parseRefreshResponse } from '@/core/api/tokenRefresh';
import { assertFromService } from '@/core/api/validateReply';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { assertAccountSession, captureAccountSession } from '@/core/session/accountSession';
import { useAuth } from '@/core/session/useAuth';
import { authErrorText } from './authErrorText';
import { refusedFields } from './refusal';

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
  /** The parts of `error` that the service pinned to a field, by its name in the request. */
  fieldErrors: Record<string, string>;
};

const idle: State = { loading: false, error: null, fieldErrors: {} };

/** The requests of someone who is not signed in yet: one at a time, whose failure stays in `error`. */
export function useAuthApi() {
  const [state, setState] = useState(idle);
  const running = useRef<Promise<void>>(undefined);

  async function run(send: () => Promise<void>, explain: (failure: unknown) => string) {
    setState({ ...idle, loading: true });
    try {
      await send();
    } catch (failure) {
      running.current = undefined;
      // Another sign-in has taken over: nobody waits for this answer any more.
      setState(isCancel(failure) ? idle : refused(failure, explain(failure)));
      throw failure;
    }
    running.current = undefined;
    setState(idle);
  }

  /** A second press while the first request is under way gets that request's outcome. */
  function once(send: () => Promise<void>, explain: (failure: unknown) => string) {
    running.current ??= run(send, explain);
    return running.current;
  }

  return {
    ...state,
    login: (email: string, password: string) =>
      once(
        () => enter('/auth/login', { email, password }),
        (failure) => authErrorText(failure, 'Не получилось войти. Попробуйте ещё раз'),
      ),
    register: (fields: Registration) =>
      once(
        () => registerOnce(fields),
        (failure) => authErrorText(failure, 'Не получилось зарегистрироваться. Попробуйте ещё раз'),
      ),
    requestPasswordCode: (email: string) =>
      once(async () => {
        await post('/auth/password/forgot', { email });
      }, extractErrorMessage),
    resetPassword: (email: string, code: string, new_password: string) =>
      once(async () => {
        await post('/auth/password/reset', { email, code, new_password });
      }, explainReset),
    /** Takes the last failure off the screen. */
    forgetError: () => setState(idle),
  };
}

const PASSWORD_UNKNOWN_TEXT =
  'Не удалось узнать, сменился ли пароль. Попробуйте войти с новым, а если не выйдет, запросите код ещё раз';

const explainReset = (failure: unknown) =>
  isOutcomeUnknown(failure) ? PASSWORD_UNKNOWN_TEXT : extractErrorMessage(failure);

/** The account may be there already, made by this request or by an earlier one whose reply was lost. */
async function registerOnce(fields: Registration): Promise<void> {
  try {
    await enter('/auth/register', fields);
  } catch (failure) {
    if (!isOutcomeUnknown(failure) && clientErrorStatus(failure) !== 409) throw failure;
    const { email, password } = fields;
    await enter('/auth/login', { email, password }).catch((error) => {
      throw isCancel(error) ? error : failure;
    });
  }
}

function refused(failure: unknown, error: string): State {
  const isTaken = isAxiosError(failure) && failure.response?.status === 409;
  return {
    loading: false,
    error,
    fieldErrors: isTaken ? { email: error } : refusedFields(failure),
  };
}

async function post(path: string, body: object, check?: () => void): Promise<unknown> {
  const baseURL = `${await lookUpBaseUrl()}/api/v1`;
  check?.();
  const reply = await axios.post(path, body, { baseURL, timeout: AUTH_REQUEST_TIMEOUT });
  check?.();
  assertFromService(reply);
  return reply.data;
}

/** The attempt begun last: an earlier one, left on another screen, must not decide whose account opens. */
let latestAttempt = 0;

async function enter(path: string, body: object): Promise<void> {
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
