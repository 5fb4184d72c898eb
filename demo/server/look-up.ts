/** Returns the entry for a name from a request; `undefined` for inherited properties such as `constructor`. */
export const lookUp = <T>(table: Record<string, T>, name: string): T | undefined =>
  Object.hasOwn(table, name) ? table[name] : undefined;
