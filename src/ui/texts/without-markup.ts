/** Converts markup to plain text. Text without markup needs no parser. */
export function withoutMarkup(text: string): string {
  if (!/[<&]/.test(text)) return text;
  const spacedText = text.replace(/<(br|\/p|\/li|\/div)\b/gi, ' $&');
  return (new DOMParser().parseFromString(spacedText, 'text/html').body.textContent ?? '').trim();
}
