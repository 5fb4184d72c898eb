type Listener = (event?: unknown) => void;

/** Base class of map objects that emit events. */
export class Watched {
  private readonly listeners = new Map<string, Set<Listener>>();

  addListener(name: string, listener: Listener) {
    const list = this.listeners.get(name) ?? new Set();
    this.listeners.set(name, list.add(listener));
    return { remove: () => void list.delete(listener) };
  }

  emit(name: string, event?: unknown) {
    [...(this.listeners.get(name) ?? [])].forEach(listener => listener(event));
  }

  clearListeners(name?: string) {
    if (name) this.listeners.delete(name);
    else this.listeners.clear();
  }
}

export const event = {
  addListener: (watched: Watched, name: string, listener: Listener) => watched.addListener(name, listener),
  addListenerOnce(watched: Watched, name: string, listener: Listener) {
    const one = watched.addListener(name, event => {
      one.remove();
      listener(event);
    });
    return one;
  },
  removeListener: (listener?: { remove(): void }) => listener?.remove(),
  clearListeners: (watched: Watched, name: string) => watched.clearListeners(name),
  clearInstanceListeners: (watched: Watched) => watched.clearListeners(),
  trigger: (watched: Watched, name: string, event?: unknown) => watched.emit(name, event),
};
