type Listener = (event?: unknown) => void;

export class Emitter {
  private readonly listeners = new Map<string, Set<Listener>>();

  addListener(name: string, listener: Listener) {
    const eventListeners = this.listeners.get(name) ?? new Set();
    this.listeners.set(name, eventListeners.add(listener));
    return { remove: () => void eventListeners.delete(listener) };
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
  addListener: (emitter: Emitter, name: string, listener: Listener) => emitter.addListener(name, listener),
  addListenerOnce(emitter: Emitter, name: string, listener: Listener) {
    const registration = emitter.addListener(name, event => {
      registration.remove();
      listener(event);
    });
    return registration;
  },
  removeListener: (listener?: { remove(): void }) => listener?.remove(),
  clearListeners: (emitter: Emitter, name: string) => emitter.clearListeners(name),
  clearInstanceListeners: (emitter: Emitter) => emitter.clearListeners(),
  trigger: (emitter: Emitter, name: string, event?: unknown) => emitter.emit(name, event),
};
