/**
 * Returns the index of the first element whose lower edge is below `y`, in pixels from the top of the window. The
 * elements must be sorted from top to bottom.
 */
export function elementIndexAt(elements: ArrayLike<Element>, y: number): number {
  let [from, to] = [0, elements.length];
  while (from < to) {
    const middle = (from + to) >> 1;
    if (elements[middle].getBoundingClientRect().bottom > y) to = middle;
    else from = middle + 1;
  }
  return from;
}
