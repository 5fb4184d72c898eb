/** Prints the Content-Security-Policy under which the built app runs: of its inline scripts it allows these very ones. */
import { createHash } from 'node:crypto';
import { readFileSync } from 'node:fs';

const page = readFileSync('dist/app/index.html', 'utf8');
const inline = [...page.matchAll(/<script>(.*?)<\/script>|\son\w+="(.*?)"/gs)].map(([, script, handler]) => {
  const hash = createHash('sha256').update(script ?? handler);
  return `'sha256-${hash.digest('base64')}'`;
});

const policy = {
  'default-src': "'none'",
  'script-src': `'self' 'unsafe-hashes' ${inline.join(' ')}`,
  // Components bring their styles along.
  'style-src': "'self' 'unsafe-inline'",
  'font-src': "'self'",
  'img-src': "'self' https: data: blob:",
  'connect-src': "'self' https: wss:",
  // Whichever bank a customer has confirms their payment on a page of its own.
  'frame-src': "'self' https:",
  'worker-src': "'self' blob:",
  'manifest-src': "'self'",
  'base-uri': "'self'",
  'form-action': "'self'",
  'frame-ancestors': "'self'",
};
console.log(
  Object.entries(policy)
    .map(([what, from]) => `${what} ${from}`)
    .join('; '),
);
