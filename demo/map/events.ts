type Listener = (event?: unknown) => void;

/** Base class of map objects that emit events. */
export class Emitter {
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
  addListener: (watched: Emitter, name: string, listener: Listener) => watched.addListener(name, listener),
  addListenerOnce(watched: Emitter, name: string, listener: Listener) {
    const registration = watched.addListener(name, event => {
      registration.remove();
      listener(event);
    });
    return registration;
  },
  removeListener: (listener?: { remove(): void }) => listener?.remove(),
  clearListeners: (watched: Emitter, name: string) => watched.clearListeners(name),
  clearInstanceListeners: (watched: Emitter) => watched.clearListeners(),
  trigger: (watched: Emitter, name: string, event?: unknown) => watched.emit(name, event),
};
