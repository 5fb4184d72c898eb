/**
 * Source code of a module that replaces the external phone verification. The module accepts every code, since the demo
 * back end checks the codes itself.
 */
export const phoneVerification = `
export default {
  sendCode: async () => async code => code,
  signOut: async () => {},
};
`;
