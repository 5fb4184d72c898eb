/** A text as a search compares it: whoever types "καφε" finds "Καφέ". */
export const searchable = (text: string) =>
  text
    .toLowerCase()
    .normalize('NFD')
    .replace(/\p{Mark}/gu, '');
