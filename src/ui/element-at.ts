/** Position of the first of these elements, which stand one below the other, that ends below a height of the window. */
export function elementIndexAt(elements: ArrayLike<Element>, height: number): number {
  let [from, to] = [0, elements.length];
  while (from < to) {
    const middle = (from + to) >> 1;
    if (elements[middle].getBoundingClientRect().bottom > height) to = middle;
    else from = middle + 1;
  }
  return from;
}
