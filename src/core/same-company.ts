type Id = string | number | null | undefined;

/** Whether both name the same company of a customer; some servers send its id as a number. */
export const isSameCompany = (one: Id, other: Id) => `${one ?? ''}` === `${other ?? ''}`;
