import { normalizeWebUrl } from './normalizeWebUrl';

test.each([
  ['example.com', 'https://example.com'],
  ['Example.COM/Путь?a=1#b', 'https://Example.COM/Путь?a=1#b'],
  ['HTTP://Example.com/A', 'http://Example.com/A'],
  ['HttpS://дк-октябрь.рф/афиша', 'https://дк-октябрь.рф/афиша'],
  ['https://xn--e1afmkfd.xn--p1ai/', 'https://xn--e1afmkfd.xn--p1ai/'],
  ['example.com:8080/a', 'https://example.com:8080/a'],
  ['пример.рф:80', 'https://пример.рф:80'],
  ['192.168.1.10/cam', 'https://192.168.1.10/cam'],
  ['http://1.2.3.4:99999', null],
  ['http://300.1.2.3', null],
  ['localhost', null],
  ['localhost:8080', null],
  ['example.com:пароль', null],
  ['mailto:a@example.com', null],
  ['ftp://example.com', null],
  ['javascript:alert(1).ru', null],
  ['https://user@example.com', null],
  ['user:secret@example.com', null],
  ['https://my_site.example.com', null],
  ['https://-a.example.com', null],
  ['https://example.com.', null],
  ['https://example.c', null],
  ['https://example.c0m', null],
  ['https://[::1]/', null],
  ['https://', null],
  ['', null],
])('%s', (text, expected) => {
  expect(normalizeWebUrl(text)).toBe(expected);
});
