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
}
