import { settings } from '../../core/settings';

/** Publisher in the identifier of most apps, such as "eu.velmora.pondic". Some groups publish their app themselves. */
const commonPublisher = 'velmora';

/** Returns the group of a phone app by its identifier. */
export function groupOfApp(id: string) {
  const [, secondPart = '', thirdPart = ''] = id.split('.');
  return secondPart === commonPublisher ? thirdPart : (settings().clientBuilds[id] ?? secondPart);
}

/**
 * Returns whether the host is an IPv4 address, or an IPv6 address in brackets. Checks the whole host, because names of
 * shops may begin with a digit, too.
 */
const isIpAddress = (host: string) => /^(\d+(\.\d+){3}|\[.*\])$/.test(host);

/** Returns the group of a host name, and whether the host is used for development. */
export function groupOfHost(host: string): { group: string; isDevelopment: boolean } {
  const { localGroup, previewDomain } = settings();
  const [firstPart, secondPart = '', thirdPart = ''] = host.split('.');
  if (host === 'localhost' || isIpAddress(host)) return { group: localGroup, isDevelopment: true };
  if (previewDomain && host.includes(previewDomain)) {
    const isGroupName = firstPart !== 'localhost' && !/^\d+$/.test(firstPart);
    return { group: isGroupName ? firstPart : localGroup, isDevelopment: true };
  }
  return { group: firstPart.split('-')[0] + secondPart + thirdPart || host.replaceAll('.', ''), isDevelopment: false };
}
