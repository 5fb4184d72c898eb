/** Bundles of the app for everybody, and those in development, which also talk to the development stage. */
export const production = 'TravoV7';
export const development = 'mastertravov7';
