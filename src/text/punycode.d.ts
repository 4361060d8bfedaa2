declare module 'punycode.js' {
  export function decode(label: string): string;
  export function toASCII(host: string): string;
  export function toUnicode(host: string): string;
}
