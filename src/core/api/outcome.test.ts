/*
 * Checks how a failed request is judged: which status counts as a refusal by the service itself,
 * and whether the outcome of a write stays open.
 */
import { AxiosError, CanceledError, type InternalAxiosRequestConfig } from 'axios';
import { clientErrorStatus, isOutcomeUnknown } from './outcome';

function answered(status: number, data: unknown = { detail: 'Нет' }) {
  const config = {} as InternalAxiosRequestConfig;
  const response = { status, data, headers: {}, statusText: '', config };
  return new AxiosError('Failed', undefined, config, undefined, response);
}

// The two 404 rows differ in the body only. An empty one still counts as the service's refusal,
// while HTML text means that something else answered, so the status is dropped.
test.each([
  ['no reply', new AxiosError('timeout', 'ECONNABORTED'), undefined, true],
  ['a gateway', answered(504), undefined, true],
  ['an error of the service', answered(500), undefined, true],
  ['a refusal', answered(409), 409, false],
  ['a refusal without a word', answered(404, ''), 404, false],
  ['another’s web page', answered(404, '<html></html>'), undefined, true],
  ['a request given up', new CanceledError(), undefined, false],
  ['an error of the app', new Error('x'), undefined, false],
])('what %s proves', (_, error, status, isUnknown) => {
  expect([clientErrorStatus(error), isOutcomeUnknown(error)]).toEqual([status, isUnknown]);
});
