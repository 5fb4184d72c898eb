/**
 * Lets `npm run dev` forward requests for the demo back end to `npm start`, also the one for `settings.json`:
 * `angular.json` leaves out the deployment's file, because development must not reach real servers.
 */
export default [
  {
    context: [
      '/settings.json',
      '/data',
      '/catalog',
      '/api',
      '/store-online',
      '/usage',
      '/images',
      '/uploads',
      '/bank',
      '/map',
      '/phone-verification.js',
      '/qvsocket',
      '/qvusers',
    ],
    target: `http://localhost:${process.env.PORT ?? 8100}`,
    ws: true,
  },
];
