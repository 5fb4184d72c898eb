/** Converts markup to plain text. Text without markup needs no parser. */
export function withoutMarkup(text: string): string {
  if (!/[<&]/.test(text)) return text;
  const spaced = text.replace(/<(br|\/p|\/li|\/div)\b/gi, ' $&');
  return (new DOMParser().parseFromString(spaced, 'text/html').body.textContent ?? '').trim();
}
