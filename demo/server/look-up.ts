/** Returns an entry by a name from a request, but no inherited property such as `constructor`. */
export const lookUp = <T>(table: Record<string, T>, name: string): T | undefined =>
  Object.hasOwn(table, name) ? table[name] : undefined;
