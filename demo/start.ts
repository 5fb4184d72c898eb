import { networkInterfaces } from 'node:os';
import { sampleDraws } from './contests';
import { sampleCoupons } from './coupons';
import { sampleMobile } from './customers';
import { type Demo, createDemo } from './demo';
import { sampleOrders } from './history';
import { sampleReview } from './reviews';

const { PORT = '8100', GROUP = 'pondic', LAN, SLOW } = process.env;

async function start(port: number): Promise<Demo> {
  try {
    return await createDemo({ port, host: LAN ? '0.0.0.0' : undefined, log: console.log, simulateProgress: true });
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error;
    console.log(`Port ${port} is taken, trying ${port + 1}. Start "npm run dev" with PORT=${port + 1}, too.`);
    return start(port + 1);
  }
}

const demo = await start(Number(PORT));
demo.setGroup(GROUP);
if (SLOW) demo.slowDown(SLOW);
demo.state.coupons.set(sampleMobile, sampleCoupons(Date.now()));
demo.addStamps(sampleMobile, 'coffee-card', 5);
demo.addStamps(sampleMobile, 'burger-card', 8);
demo.state.draws.set(sampleMobile, sampleDraws(Date.now()));
const [ratedOrder] = sampleOrders(Date.now()).map(order => demo.addOrder(sampleMobile, order));
demo.state.reviews.set(sampleMobile, [sampleReview(ratedOrder)]);
const otherGroups = {
  orlinda: 'lessons and tastings to book',
  zelmira: 'stamp cards, points and raffles, no ordering',
  brondica: 'sells to companies, to each at its own prices',
  mirandel: 'a café with a kiosk and member cards',
};
const urlOf = (group: string) => demo.url.replace('localhost', `${group}.localhost`);
/** URLs for other devices, one for each network that this computer is in. */
const lanUrls = Object.values(networkInterfaces())
  .flatMap(addresses => addresses ?? [])
  .filter(({ family, internal }) => LAN && family === 'IPv4' && !internal)
  .map(({ address }) => demo.url.replace('localhost', address));
console.log(`
  The app runs at ${[demo.url, ...lanUrls].join(' and ')}
  Sign in with ${sampleMobile}, or any other number: the code appears here.
  For a delivery, enter an address of the demo's town, such as Lemonias Street 12 (Οδός Λεμονιάς 12).

  Other groups of stores:
${Object.entries(otherGroups)
  .map(([group, description]) => `  ${urlOf(group)}  ${description}`)
  .join('\n')}
`);
