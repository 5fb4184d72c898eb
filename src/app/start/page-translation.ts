import { RendererFactory2, inject } from '@angular/core';

type RendererMethods = Record<string, (...parameters: unknown[]) => Node>;

/** Methods with which Angular uses an existing node, and the position of this node among their parameters. */
const methods = { parentNode: 0, setValue: 0, removeChild: 1 };

/**
 * Keeps prices and other texts up to date on pages that the browser translates. To translate a sentence, browsers
 * replace its texts, copy or reorder its inline elements, and may remove Angular's comments. But Angular goes on using
 * the original nodes, so this function puts them back before Angular changes the sentence. The browser then translates
 * the new text.
 */
export function supportPageTranslation() {
  /** Texts and comments that Angular has created. An element counts as translated if it has lost one of them. */
  const angularNodes = new WeakSet<Node>();
  /** Child nodes of each translated element before the translation. */
  const originals = new WeakMap<Node, Node[]>();
  /** Translated element of each node in `originals`. */
  const parents = new WeakMap<Node, Node>();

  const readChanges = (records: MutationRecord[]) => {
    // Translations remove nodes. Without this check, Angular would need seconds to add the rows of a long list.
    if (records.every(({ removedNodes }) => !removedNodes.length)) return;
    const childNodes = new Map<Node, Node[]>();
    // Starts with the current child nodes, and undoes one change after the other.
    for (const { target, previousSibling, addedNodes, removedNodes } of records.toReversed()) {
      const nodes = childNodes.get(target) ?? [...target.childNodes];
      nodes.splice(previousSibling ? nodes.indexOf(previousSibling) + 1 : 0, addedNodes.length, ...removedNodes);
      childNodes.set(target, nodes);
    }
    for (const [element, nodes] of childNodes) {
      const isTranslated = nodes.some(node => angularNodes.has(node) && node.parentNode !== element);
      if (!isTranslated || originals.has(element)) continue;
      originals.set(element, nodes);
      for (const node of nodes) parents.set(node, element);
    }
  };
  const observer = new MutationObserver(readChanges);
  observer.observe(document.body, { childList: true, subtree: true });

  /** Restores the parent of a node, and the translated elements around and in it, which can be part of its sentence. */
  const restoreParentOf = (node: Node) => {
    const element = parents.get(node) ?? node.parentNode;
    if (element) restore(element);
  };
  const restore = (element: Node) => {
    const nodes = originals.get(element);
    if (!nodes) return;
    originals.delete(element);
    restoreParentOf(element);
    for (const child of [...element.childNodes]) if (!nodes.includes(child)) child.remove();
    nodes.forEach((node, i) => {
      parents.delete(node);
      const current = element.childNodes[i] ?? null;
      if (current !== node) element.insertBefore(node, current);
      restore(node);
    });
  };

  const renderer: RendererMethods = Object.getPrototypeOf(inject(RendererFactory2).createRenderer(null, null));
  for (const name of ['createText', 'createComment']) {
    const create = renderer[name];
    renderer[name] = function (...parameters) {
      const node = create.apply(this, parameters);
      angularNodes.add(node);
      return node;
    };
  }
  for (const [name, position] of Object.entries(methods)) {
    const method = renderer[name];
    renderer[name] = function (...parameters) {
      readChanges(observer.takeRecords());
      restoreParentOf(parameters[position] as Node);
      const result = method.apply(this, parameters);
      // Ignores Angular's own changes.
      observer.takeRecords();
      return result;
    };
  }
}
