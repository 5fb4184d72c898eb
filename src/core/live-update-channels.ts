/** Bundles of the app for everybody, and those in development, which also talk to the development stage. */
export const productionChannel = 'TravoV7';
export const developmentChannel = 'mastertravov7';
