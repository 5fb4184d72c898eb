/** Live-update channels: one for customers, one for developers, whose bundles use the development stage of the API. */
export const productionChannel = 'TravoV7';
export const developmentChannel = 'mastertravov7';
