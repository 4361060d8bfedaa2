import { redactSecrets } from './redactSecrets';

test.each([
  ['Request failed with status code 502', 'Request failed with status code 502'],
  ['JSON Parse error: "Привет, мир" is not valid JSON', 'JSON Parse error: "…" is not valid JSON'],
  ['no account anna.smirnova+1@example.com here', 'no account … here'],
  ['key vk1.a.Ab9_-Zk3Qd8vRt5Lw1Xn7 refused', 'key … refused'],
  ['Bearer eyJhbGciOiJIUzI1NiJ9.eyJzdWIiOiI3ZmIifQ.46ed6f', 'Bearer …'],
  ['GET https://vk.com/anna?access_token=1 failed', 'GET https://vk.com/… failed'],
  ['Could not load: file:///cache/Паспорт Анны.jpg', 'Could not load: file:…'],
  ['/storage/emulated/0/Паспорт Анны.jpg: open failed: ENOENT', 'file:…: open failed: ENOENT'],
  ['at renderWithHooks (index.android.bundle:1:2345)', undefined],
])('the log keeps of "%s" what helps to find the fault', (message, kept = message) => {
  expect(redactSecrets(message)).toBe(kept);
});
