/**
 * Stands in for the outside phone verification: a module in the shape that the app asks for. It checks nobody, since the
 * back end sends and checks its codes itself.
 */
export const phoneVerification = `
export default {
  sendCode: async () => async code => code,
  signOut: async () => {},
};
`;
