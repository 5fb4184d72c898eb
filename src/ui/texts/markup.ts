import { Pipe, type PipeTransform } from '@angular/core';

/**
 * Prepares a store's text for `[innerHTML]`, where Angular removes scripts, styles and ids. Also removes classes, since
 * some classes of the app would place the text over the page. Opens links in a new window, as `openExternalUrl` does.
 */
@Pipe({ name: 'markup' })
export class MarkupPipe implements PipeTransform {
  transform(text: string | null | undefined): string {
    // Most texts contain no markup.
    if (!text?.includes('<')) return text ?? '';
    // `DOMParser` is safe for unchecked HTML: it loads no images and runs no scripts.
    const { body } = new DOMParser().parseFromString(text, 'text/html');
    for (const element of body.querySelectorAll('[class]')) element.removeAttribute('class');
    // Links that begin with "#" lead to pages of the app, which open in this window. Calls and emails need no window.
    for (const link of body.querySelectorAll(':is(a, area):not([href^="#"], [href^="tel:"], [href^="mailto:"])')) {
      link.setAttribute('target', '_blank');
      link.setAttribute('rel', 'noopener');
    }
    return body.innerHTML;
  }
}
