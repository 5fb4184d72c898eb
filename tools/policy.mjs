/** Prints the Content-Security-Policy under which the built app runs: of its inline scripts it allows these very ones. */
import { createHash } from 'node:crypto';
import { existsSync, readFileSync } from 'node:fs';

const page = readFileSync('dist/app/index.html', 'utf8');
const inline = [...page.matchAll(/<script>(.*?)<\/script>|\son\w+="(.*?)"/gs)].map(([, script, handler]) => {
  const hash = createHash('sha256').update(script ?? handler);
  return `'sha256-${hash.digest('base64')}'`;
});

/** What groups may use besides: the map library, the check of who signs in by mobile, the count of visits. */
const makers = [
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
// These two load a second one from another host of their makers.
if (linkScriptUrl) scripts.push('https://app.link');
if (pushScriptUrl) scripts.push('https://onesignal.com');
// One that lies beside the app is its own.
const hosts = new Set([...makers, ...scripts.flatMap(url => (url && URL.canParse(url) ? new URL(url).origin : []))]);

const policy = {
  'default-src': "'none'",
  'script-src': `'self' blob: 'unsafe-hashes' ${[...inline, ...hosts].join(' ')}`,
  // Components bring their styles along, maps and push messages load theirs.
  'style-src': "'self' 'unsafe-inline' https://fonts.googleapis.com https://onesignal.com",
  'font-src': "'self' https://fonts.gstatic.com",
  'img-src': "'self' https: data: blob:",
  'connect-src': "'self' https: wss: data: blob:",
  // Whichever bank a customer has confirms their payment on a page of its own.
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
    .map(([what, from]) => `${what} ${from}`)
    .join('; '),
);
