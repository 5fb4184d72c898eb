const atom = "[A-Za-z0-9!#$%&'*+/=?^_`{|}~-]+";
const hostLabel = '[a-z0-9](?:[a-z0-9-]*[a-z0-9])?';
const name = `(?:${atom}(?:\\.${atom})*|"(?:[^"\\\\]|\\\\.)+")`;
const host = `(?:(?:${hostLabel}\\.)+${hostLabel}|\\[(?:\\d{1,3}(?:\\.\\d{1,3}){3}|[a-z0-9-]*[a-z0-9]:[^\\]\\s]+)\\])`;
const address = new RegExp(`${name}@${host}`);

/** Returns the first email address in a text. Ignores addresses whose domain has capital letters. */
export const findEmail = (text: string | undefined): string | undefined => text?.match(address)?.[0];

/** Returns the translation key of the error, or `undefined` if the text contains an email address. */
export const emailProblem = (text: string | undefined): string | undefined =>
  findEmail(text) ? undefined : `account-settings.please-enter-${text ? 'a-valid' : 'your'}-email`;
