import { settings } from '../../core/settings';

/** The second word in the identifiers of the apps that the maker publishes itself. */
const maker = 'velmora';

/** The group of a phone app by its identifier, words joined by dots. */
export function groupOfApp(id: string) {
  const [, second = '', third = ''] = id.split('.');
  return second === maker ? third : (settings().clientBuilds[id] ?? second);
}

/** An IP address begins with a number, one of the newer kind stands in brackets. */
const isNumber = (label: string) => /^[\d[]/.test(label);

/** The group of a web address, and whether it is one for development. */
export function groupOfHost(host: string): { group: string; development: boolean } {
  const { localGroup, previewDomain } = settings();
  const [first, second = '', third = ''] = host.split('.');
  const preview = Boolean(previewDomain) && host.includes(previewDomain);
  if (preview || host === 'localhost' || isNumber(first)) {
    const named = first !== 'localhost' && !isNumber(first);
    return { group: named ? first : localGroup, development: true };
  }
  return { group: first.split('-')[0] + second + third || host.replaceAll('.', ''), development: false };
}
