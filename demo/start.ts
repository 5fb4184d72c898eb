import { createDemo } from './demo';
import { knownMobile } from './customers';

const wanted = Number(process.env['PORT'] ?? 8100);

async function start(port: number): Promise<string> {
  try {
    return (await createDemo({ port, log: console.log })).url;
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error;
    console.log(`Port ${port} is taken by another program, trying ${port + 1}.`);
    return start(port + 1);
  }
}

const url = await start(wanted);
console.log(`
  The app runs at ${url}
  Sign in with ${knownMobile}, or any other number: the code appears here.
`);
