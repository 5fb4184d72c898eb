/**
 * Source code of a module that replaces the external phone verification. It accepts every code, since the back end
 * sends and checks its own codes.
 */
export const phoneVerification = `
export default {
  sendCode: async () => async code => code,
  signOut: async () => {},
};
`;
