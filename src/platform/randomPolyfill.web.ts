// The browser has `crypto.getRandomValues`.
export {};
