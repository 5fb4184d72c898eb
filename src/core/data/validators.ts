import { isEmptyObject, isPlainObject, isString, mapValues } from 'es-toolkit';

/** Result of a `Validator` for a value that the app can't use. */
const invalid = Symbol('invalid');

/** Returns the value to use, `undefined` to drop the field, or `invalid`. */
type Validator = (value: unknown) => unknown;
/** Validators by field name. Fields without a validator are not checked. */
export type Shape<T = Record<string, unknown>> = Partial<Record<keyof T, Validator>>;

export const validIf =
  (isValid: (value: unknown) => boolean): Validator =>
  value =>
    isValid(value) ? value : invalid;

export const text = validIf(isString);
/** Accepts a number, or a text that contains only a number. */
export const amount = validIf(
  value => (typeof value === 'number' || (isString(value) && !!value.trim())) && Number.isFinite(Number(value)),
);
/** Accepts what `amount` accepts, and returns the number. */
export const number: Validator = value => (amount(value) === invalid ? invalid : Number(value));
/** Accepts an object in which none of these fields is missing or null. */
export const recordWith = (...fields: string[]) =>
  validIf(value => isPlainObject(value) && fields.every(field => value[field] != null));
export const list = validIf(Array.isArray);
export const listOf =
  (validator: Validator): Validator =>
  value => {
    const items = Array.isArray(value) ? value.map(item => validator(item)) : [invalid];
    return items.includes(invalid) ? invalid : items;
  };
export const recordOf =
  <T>(shape: Shape<T>): Validator =>
  value => {
    if (!isPlainObject(value)) return invalid;
    const { validated, invalidFields } = validate(value, shape);
    return invalidFields.length ? invalid : validated;
  };

/** Accepts every value, but drops the field if `validator` rejects its value. */
export const omitIfInvalid =
  (validator: Validator): Validator =>
  value => {
    const result = validator(value);
    return result === invalid ? undefined : result;
  };
/** Accepts what `validator` accepts, and missing fields. Drops the field if its value is null. */
export const nullOr =
  (validator: Validator): Validator =>
  value =>
    value == null ? undefined : validator(value);

/** Accepts an object with any keys. Drops the entries that `validator` rejects. */
export const mapOf =
  (validator: Validator): Validator =>
  value =>
    recordOf(mapValues(Object(value), () => omitIfInvalid(validator)))(value);

/**
 * Returns a copy of the record without the fields that validators drop. `invalidFields` contains the names of invalid
 * fields.
 */
export function validate<T extends object>(value: T, shape: Shape<T>) {
  const copy = { ...value } as Record<string, unknown>;
  const invalidFields: string[] = [];
  for (const [field, validator] of Object.entries<Validator | undefined>(shape)) {
    const result = validator?.(copy[field]);
    if (result === invalid) invalidFields.push(field);
    else if (result === undefined) delete copy[field];
    else copy[field] = result;
  }
  return { validated: copy as T, invalidFields };
}

/** Returns true for a weekly schedule. Its null entries must stay, because the index of an entry is its weekday. */
const isWeekSchedule = (field: string) => /schedule$/i.test(field);

/** Fields that the app expects to hold a value or `undefined`, never null. */
const neverNull = new Set([
  'options',
  'choices',
  'bundle_options',
  'coupons',
  'optionsExceptions',
  'dependentOptions',
  'dependenciesWhenNotPreselected',
  'title',
  'allPreselectedLabel',
  'quantity',
  'dateEnd',
  'order_status',
  'firstName',
  'lastName',
  'product',
  'cards',
  'stores',
  'boundaries',
]);

/** Fields for which servers may send an empty text. */
const neverText = new Set(['options', 'choices', 'time_periods', 'quantity']);

/** Returns whether to remove a value, such as the empty `bundled_product` of a choice that nobody has selected. */
const isBlank = (value: unknown, field: string) =>
  (value === null && neverNull.has(field)) ||
  (value === '' && neverText.has(field)) ||
  (field === 'bundled_product' && isEmptyObject(value));

/**
 * Removes nulls from lists and from the fields in `neverNull`, empty texts from the fields in `neverText`, and empty
 * products of bundles. Converts quantities that arrive as text, because the plus button would append a digit to them.
 * Changes `value` in place, which is safe for a response that has just been parsed.
 */
export function normalize(value: unknown, field = ''): unknown {
  if (Array.isArray(value))
    return (isWeekSchedule(field) ? value : value.filter(item => item !== null)).map(item => normalize(item));
  if (isPlainObject(value))
    for (const field in value) {
      if (isBlank(value[field], field)) delete value[field];
      else value[field] = normalize(value[field], field);
    }
  return field === 'quantity' && amount(value) !== invalid ? Number(value) : value;
}
