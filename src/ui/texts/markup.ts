import { Pipe, type PipeTransform } from '@angular/core';

/**
 * A store's text on its way to `[innerHTML]`, where Angular drops scripts, styles and ids. It also loses its classes, for ours
 * could lay it over the page, and its links leave the app open, as `openOutside` does.
 */
@Pipe({ name: 'markup' })
export class MarkupPipe implements PipeTransform {
  transform(text: string | null | undefined): string {
    // Most texts are plain.
    if (!text?.includes('<')) return text ?? '';
    // Nothing loads or runs in a document of its own.
    const { body } = new DOMParser().parseFromString(text, 'text/html');
    for (const element of body.querySelectorAll('[class]')) element.removeAttribute('class');
    // Links to places within the text stay in this window.
    for (const link of body.querySelectorAll(':is(a, area):not([href^="#"])')) {
      link.setAttribute('target', '_blank');
      link.setAttribute('rel', 'noopener');
    }
    return body.innerHTML;
  }
}
