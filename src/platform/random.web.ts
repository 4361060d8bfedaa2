// The browser has its own source of random bytes.
export {};
