export const VK_DOMAIN = 'vk.com';
export const VK_ALT_DOMAIN = 'vk.ru';

export const VK_HOSTS: readonly string[] = [VK_DOMAIN, VK_ALT_DOMAIN].flatMap((domain) => [
  domain,
  `m.${domain}`,
  `www.${domain}`,
]);

export const VK_HOME_URL = `https://${VK_DOMAIN}/`;
