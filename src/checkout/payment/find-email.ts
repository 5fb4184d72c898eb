const atom = "[A-Za-z0-9!#$%&'*+/=?^_`{|}~-]+";
const label = '[a-z0-9](?:[a-z0-9-]*[a-z0-9])?';
const name = `(?:${atom}(?:\\.${atom})*|"(?:[^"\\\\]|\\\\.)+")`;
const host = `(?:(?:${label}\\.)+${label}|\\[(?:\\d{1,3}(?:\\.\\d{1,3}){3}|[a-z0-9-]*[a-z0-9]:[^\\]\\s]+)\\])`;
const address = new RegExp(`${name}@${host}`);

/** The e-mail address in what a customer has typed. Hosts are written in small letters. */
export const findEmail = (text: string | undefined): string | undefined => text?.match(address)?.[0];

/** What to tell a customer who has typed none; nothing where there is one. */
export const emailProblem = (text: string | undefined): string | undefined =>
  findEmail(text) ? undefined : `account-settings.please-enter-${text ? 'a-valid' : 'your'}-email`;
