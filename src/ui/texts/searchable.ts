/** Returns the text as a search compares it, in lower case without accents: "καφε" finds "Καφέ". */
export const searchable = (text: string) =>
  text
    .toLowerCase()
    .normalize('NFD')
    .replace(/\p{Mark}/gu, '')
    .replaceAll('ß', 'ss');
