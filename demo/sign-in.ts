import { randomBytes, randomInt } from 'node:crypto';
import type { ApiCall } from './call';
import { newCustomer } from './customers';
import { orderSummaries } from './orders';
import type { DemoState } from './state';

const minute = 60_000;
const day = 24 * 60 * minute;
const codeLifetime = 5 * minute;
const tokenLifetime = 30 * day;
const triesPerCode = 5;

export interface OneTimeCode {
  code: string;
  expiresAt: number;
  remainingTries: number;
}

export interface Token {
  mobile: string;
  expiresAt: number;
}

/** Removes the country code that browsers fill in, so that each number leads to one customer. */
const mobileOf = ({ mobile }: { mobile?: unknown }) => String(mobile ?? '').replace(/^(\+|00)30(?=69)/, '');

export function sendCode({ body, state, now, log }: ApiCall<{ mobile?: unknown }>) {
  const mobile = mobileOf(body);
  const response = { event: 'one_time_password', gateway: 'sms' };
  if (!/^\+?\d{8,15}$/.test(mobile)) return { ...response, success: false, comment_id: 'general_error' };
  if (state.deletionRequests.has(mobile))
    return { ...response, success: false, comment_id: 'customer_deleted_account' };
  const code = String(randomInt(1_000_000)).padStart(6, '0');
  state.codes.set(mobile, { code, expiresAt: now + codeLifetime, remainingTries: triesPerCode });
  log(`The code for ${mobile} is ${code}`);
  return { ...response, success: true };
}

/** Checks a one-time code. Deletes the code once it has been used, or after `triesPerCode` wrong tries. */
function useCode({ codes }: DemoState, mobile: string, typedCode: unknown, now: number) {
  const issuedCode = codes.get(mobile);
  if (!issuedCode) return false;
  const isValid = issuedCode.code === typedCode && now < issuedCode.expiresAt;
  issuedCode.remainingTries--;
  if (isValid || !issuedCode.remainingTries) codes.delete(mobile);
  return isValid;
}

export function signIn({ body, state, now }: ApiCall<{ mobile?: unknown; password?: unknown; auto_login?: unknown }>) {
  const mobile = mobileOf(body);
  const response = { event: 'login_response', auto_login: body.auto_login === true };
  if (!useCode(state, mobile, body.password, now)) return { ...response, validPassword: false };
  return { ...response, validPassword: true, qv_token: issueToken(state, mobile, now) };
}

/** Returns a new token. Creates the customer if the mobile number is new. */
export function issueToken({ customers, tokens }: DemoState, mobile: string, now: number) {
  if (!customers.has(mobile)) customers.set(mobile, newCustomer(mobile));
  const token = randomBytes(24).toString('base64url');
  tokens.set(token, { mobile, expiresAt: now + tokenLifetime });
  return token;
}

export function customerOf({ customers, tokens }: DemoState, token: string | undefined, now: number) {
  const storedToken = tokens.get(token ?? '');
  return storedToken && now < storedToken.expiresAt ? customers.get(storedToken.mobile) : undefined;
}

/**
 * Replaces a token in the second half of its lifetime. The old token stays valid until it expires: pending requests
 * still contain it, and a 401 would sign the customer out.
 */
export function renewToken({ body, customer, state, now }: ApiCall<{ token?: unknown }>) {
  const token = String(body.token ?? '');
  if (!customer || customerOf(state, token, now) !== customer) return { event: 'renew_token' };
  const isOld = state.tokens.get(token)!.expiresAt - now < tokenLifetime / 2;
  return {
    event: 'renew_token',
    qv_token: isOld ? issueToken(state, customer.mobile, now) : token,
    orders: orderSummaries(state, customer),
  };
}
