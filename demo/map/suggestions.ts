import { Watched } from './events';

/** Completes addresses under a text field, from the back end's own streets. */
export class Autocomplete extends Watched {
  /** Asks the back end. */
  static find: (text: string) => Promise<string[]>;

  private readonly list = document.createElement('div');
  private place: google.maps.places.PlaceResult = { name: '' };
  private chosen = -1;

  constructor(private readonly input: HTMLInputElement) {
    super();
    this.list.className = 'pac-container';
    this.list.hidden = true;
    document.body.append(this.list);
    input.autocomplete = 'off';
    input.addEventListener('input', () => void this.suggest());
    input.addEventListener('blur', () => this.hide());
    input.addEventListener('keydown', event => this.press(event));
  }

  getPlace = () => this.place;
  setBounds() {}
  setComponentRestrictions() {}

  private async suggest() {
    const { value } = this.input;
    const found = value.trim().length > 1 ? await Autocomplete.find(value) : [];
    if (value !== this.input.value || document.activeElement !== this.input) return;
    const { left, bottom, width } = this.input.getBoundingClientRect();
    const [top, x] = [bottom + scrollY, left + scrollX];
    this.list.style.cssText = `position:absolute;left:${x}px;top:${top}px;width:${width}px`;
    this.list.replaceChildren(...found.map(text => this.item(text)));
    this.list.hidden = !found.length;
    this.chosen = -1;
  }

  private item(text: string) {
    const item = document.createElement('div');
    item.className = 'pac-item';
    const icon = document.createElement('span');
    icon.className = 'pac-icon pac-icon-marker';
    const [street, ...rest] = text.split(', ');
    const name = document.createElement('span');
    name.className = 'pac-item-query';
    name.textContent = street;
    item.append(icon, name, ` ${rest.join(', ')}`);
    item.dataset['text'] = text;
    // Before the field loses the focus.
    item.onpointerdown = event => {
      event.preventDefault();
      this.choose(text);
    };
    return item;
  }

  private press(event: KeyboardEvent) {
    const items = [...this.list.children] as HTMLElement[];
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
    if (step && !this.list.hidden) {
      event.preventDefault();
      this.chosen = Math.max(-1, Math.min(items.length - 1, this.chosen + step));
      items.forEach((item, i) => item.classList.toggle('pac-item-selected', i === this.chosen));
      if (this.chosen >= 0) this.input.value = items[this.chosen].dataset['text'] ?? '';
    }
    if (event.key === 'Escape') this.hide();
    if (event.key === 'Enter') this.choose(items[this.chosen]?.dataset['text']);
  }

  private choose(text?: string) {
    if (text) this.input.value = text;
    this.place = text ? { formatted_address: text, name: text } : { name: this.input.value };
    this.hide();
    this.emit('place_changed');
  }

  private hide() {
    this.list.hidden = true;
    this.chosen = -1;
  }
}
