import type { AppLanguage } from '../../src/core/records/texts';
import { lookUp } from '../server/look-up';

const cross = (colour: string, width: number) =>
  `<path d="M30 0v40M0 20h60" stroke="${colour}" stroke-width="${width}"/>`;

const flags: Record<AppLanguage, string> = {
  el: `<path fill="#0d5eaf" d="M0 0h60v40H0z"/><path stroke="#fff" stroke-width="4.44" d="M0 6.67h60M0 15.56h60M0 24.44h60M0 33.33h60"/><path fill="#0d5eaf" d="M0 0h22.2v22.2H0z"/><path stroke="#fff" stroke-width="4.44" d="M11.1 0v22.2M0 11.1h22.2"/>`,
  en: `<path fill="#012169" d="M0 0h60v40H0z"/><path stroke="#fff" stroke-width="8" d="m0 0 60 40M60 0 0 40"/><path stroke="#c8102e" stroke-width="3" d="m0 0 60 40M60 0 0 40"/>${cross('#fff', 13)}${cross('#c8102e', 8)}`,
  de: `<path d="M0 0h60v14H0z"/><path fill="#d00" d="M0 13.3h60V27H0z"/><path fill="#ffce00" d="M0 26.7h60V40H0z"/>`,
};

/** Returns the flag for a file name such as "flag-el.png". */
export function flag(file: string): string | undefined {
  const drawing = lookUp(flags, file.slice('flag-'.length, -'.png'.length));
  return (
    drawing && `<svg xmlns="http://www.w3.org/2000/svg" width="60" height="40" viewBox="0 0 60 40">${drawing}</svg>`
  );
}
