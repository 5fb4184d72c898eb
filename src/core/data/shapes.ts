import { isPlainObject, isString } from 'es-toolkit';

/** What has to hold of a value from outside before anybody works with it; no more than its readers rely on. */
export type Check = (value: unknown) => boolean;
/** The checks of a record's fields. */
export type Shape<T = Record<string, unknown>> = Partial<Record<keyof T, Check>>;

export const text: Check = isString;
/** A number, or one written as text. */
export const amount: Check = value =>
  (typeof value === 'number' || (isString(value) && !!value.trim())) && Number.isFinite(Number(value));
export const optional =
  (check: Check): Check =>
  value =>
    value == null || check(value);
/** A record that has these fields. */
export const record =
  (...fields: string[]): Check =>
  value =>
    isPlainObject(value) && fields.every(field => value[field] != null);
export const list: Check = Array.isArray;
export const listOf =
  (check: Check): Check =>
  value =>
    Array.isArray(value) && value.every(check);
export const shaped =
  <T>(shape: Shape<T>): Check =>
  value =>
    isPlainObject(value) && !misfits(value, shape).length;

/** The names of the fields that are not what they have to be. */
export const misfits = (value: Record<string, unknown>, shape: Shape) =>
  Object.keys(shape).filter(field => !shape[field]?.(value[field]));

/** A value from outside without the nulls in its lists. Its records are changed in place: nobody else holds them yet. */
export function withoutGaps(value: unknown): unknown {
  if (Array.isArray(value)) return value.filter(one => one !== null).map(withoutGaps);
  if (isPlainObject(value)) for (const field in value) value[field] = withoutGaps(value[field]);
  return value;
}
