/** Prints the Content-Security-Policy for the last build. It allows the build's inline scripts by their hashes. */
import { createHash } from 'node:crypto';
import { existsSync, readFileSync } from 'node:fs';

const page = readFileSync('dist/app/index.html', 'utf8');
const inlineHashes = [...page.matchAll(/<script>(.*?)<\/script>|\son\w+="(.*?)"/gs)].map(([, script, handler]) => {
  const hash = createHash('sha256').update(script ?? handler);
  return `'sha256-${hash.digest('base64')}'`;
});

/** Hosts of Google Maps, reCAPTCHA and Google Analytics, which groups may use. */
const googleHosts = [
  'https://maps.googleapis.com',
  'https://maps.gstatic.com',
  'https://www.google.com/recaptcha/',
  'https://www.gstatic.com/recaptcha/',
  'https://www.googletagmanager.com',
];
const file = 'dist/app/settings.json';
const settings = existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')) : {};
const { linkScriptUrl, pushScriptUrl, facebookPixelUrl, tikTokPixelUrl, mapScriptUrl, phoneVerificationUrl } = settings;
const scripts = [facebookPixelUrl, tikTokPixelUrl, mapScriptUrl, phoneVerificationUrl, linkScriptUrl, pushScriptUrl];
// Each of these two scripts loads another one from a different host.
if (linkScriptUrl) scripts.push('https://app.link');
if (pushScriptUrl) scripts.push('https://onesignal.com');
// Relative URLs need no host in this list, because `'self'` allows them.
const hosts = new Set([
  ...googleHosts,
  ...scripts.flatMap(url => (url && URL.canParse(url) ? new URL(url).origin : [])),
]);

const policy = {
  'default-src': "'none'",
  'script-src': `'self' blob: 'unsafe-hashes' ${[...inlineHashes, ...hosts].join(' ')}`,
  // Angular inserts the styles of components inline; maps and push notifications load their own.
  'style-src': "'self' 'unsafe-inline' https://fonts.googleapis.com https://onesignal.com",
  'font-src': "'self' https://fonts.gstatic.com",
  'img-src': "'self' https: data: blob:",
  'connect-src': "'self' https: wss: data: blob:",
  // Customers confirm payments on a page of their own bank, whose host is unknown.
  'frame-src': "'self' https:",
  'worker-src': "'self' blob:",
  'manifest-src': "'self'",
  'base-uri': "'self'",
  // The Facebook pixel posts a form when its data is too long for a URL.
  'form-action': `'self'${facebookPixelUrl ? ' https://www.facebook.com' : ''}`,
  'frame-ancestors': "'self'",
};
console.log(
  Object.entries(policy)
    .map(([directive, sources]) => `${directive} ${sources}`)
    .join('; '),
);
