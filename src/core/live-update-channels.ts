/**
 * Live-update channels of the phone apps: one for customers, one for developers. The app version for developers uses
 * the development stage of the API.
 */
export const productionChannel = 'TravoV7';
export const developmentChannel = 'mastertravov7';
