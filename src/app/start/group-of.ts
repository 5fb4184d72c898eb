import { settings } from '../../core/settings';

/** Second part of the identifiers of apps that the maker publishes, such as "eu.velmora.pondic". */
const maker = 'velmora';

/** Returns the group of a phone app by its identifier. */
export function groupOfApp(id: string) {
  const [, second = '', third = ''] = id.split('.');
  return second === maker ? third : (settings().clientBuilds[id] ?? second);
}

/**
 * Returns whether the host is an IPv4 address, or an IPv6 address in brackets. Checks the whole host, because names of
 * shops may begin with a digit, too.
 */
const isAddress = (host: string) => /^(\d+(\.\d+){3}|\[.*\])$/.test(host);

/** Returns the group of a host name, and whether the host is used for development. */
export function groupOfHost(host: string): { group: string; development: boolean } {
  const { localGroup, previewDomain } = settings();
  const [first, second = '', third = ''] = host.split('.');
  if (host === 'localhost' || isAddress(host)) return { group: localGroup, development: true };
  if (previewDomain && host.includes(previewDomain)) {
    const namesGroup = first !== 'localhost' && !/^\d+$/.test(first);
    return { group: namesGroup ? first : localGroup, development: true };
  }
  return { group: first.split('-')[0] + second + third || host.replaceAll('.', ''), development: false };
}
