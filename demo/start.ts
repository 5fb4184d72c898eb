import { createDemo } from './demo';

const demo = await createDemo({ port: Number(process.env['PORT'] ?? 8100) });
console.log(`The app runs at ${demo.url}`);
