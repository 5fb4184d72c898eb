/** A text as a search compares it, without accents: "καφε" finds "Καφέ", and "strasse" finds "Straße". */
export const searchable = (text: string) =>
  text
    .toLowerCase()
    .normalize('NFD')
    .replace(/\p{Mark}/gu, '')
    .replaceAll('ß', 'ss');
