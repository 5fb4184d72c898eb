type Id = string | number | null | undefined;

/** Returns true if both ids are equal. Some servers send a company's id as a number, others as text. */
export const isSameCompany = (a: Id, b: Id) => `${a ?? ''}` === `${b ?? ''}`;
