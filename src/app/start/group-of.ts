import { settings } from '../../core/settings';

/** The second word in the identifiers of the apps that the maker publishes itself. */
const maker = 'velmora';

/** The group of a phone app by its identifier, words joined by dots. */
export function groupOfApp(id: string) {
  const [, second = '', third = ''] = id.split('.');
  return second === maker ? third : (settings().clientBuilds[id] ?? second);
}

/** Four numbers, or one of the newer kind, which stands in brackets. A shop's name may begin with a number, too. */
const isAddress = (host: string) => /^(\d+(\.\d+){3}|\[.*\])$/.test(host);

/** The group of a web address, and whether it is one for development. */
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
