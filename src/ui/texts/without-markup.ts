/** The words of a text with markup, for places that show plain text only. Text without any is spared the parser. */
export function withoutMarkup(text: string): string {
  if (!/[<&]/.test(text)) return text;
  const spaced = text.replace(/<(br|\/p|\/li|\/div)\b/gi, ' $&');
  return (new DOMParser().parseFromString(spaced, 'text/html').body.textContent ?? '').trim();
}
