import type { AppLanguage } from './core/records/texts';

const texts: Record<AppLanguage, [message: string, retry: string]> = {
  el: ['Η εφαρμογή δεν άνοιξε. Ελέγξτε τη σύνδεσή σας στο διαδίκτυο.', 'Δοκιμάστε ξανά'],
  en: ['The app could not open. Please check your internet connection.', 'Try again'],
  de: ['Die App konnte nicht starten. Bitte prüfen Sie Ihre Internetverbindung.', 'Noch einmal versuchen'],
};

/** Reports the error to the script in `index.html`: a script of the app is damaged, or too new for this browser. */
export const reportSyntaxError = (error: SyntaxError) =>
  dispatchEvent(new ErrorEvent('error', { error, filename: import.meta.url }));

/** Shows an error in the browser's language. Uses plain HTML, since the app may not have loaded. */
export function showStartFailure() {
  const languages = navigator.languages.map(code => code.slice(0, 2) as AppLanguage);
  const language = languages.find(code => texts[code]) ?? 'en';
  const [message, retry] = texts[language];

  const notice = document.createElement('main');
  notice.lang = language;
  notice.style.cssText =
    'position: fixed; inset: 0; display: grid; place-content: center; justify-items: center; gap: 24px; padding: 24px; font: 18px/1.5 system-ui; text-align: center; color: CanvasText; background: Canvas';
  const text = document.createElement('p');
  text.role = 'alert';
  text.textContent = message;
  const button = document.createElement('button');
  button.textContent = retry;
  button.style.cssText =
    'min-height: 48px; padding: 0 24px; border: 0; border-radius: 12px; font: inherit; font-weight: 600; color: Canvas; background: CanvasText; cursor: pointer';
  button.onclick = () => location.reload();
  notice.append(text, button);
  document.body.replaceChildren(notice);
}
