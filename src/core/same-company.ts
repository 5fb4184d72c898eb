type Id = string | number | null | undefined;

/** Whether both name the same company of a customer; some servers send its id as a number. */
export const isSameCompany = (a: Id, b: Id) => `${a ?? ''}` === `${b ?? ''}`;
