import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  OnDestroy,
  afterRenderEffect,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import type { LatLng } from '../../platform/position';
import { MapKit, type MapPicture } from './map-kit';

/** A place on a map, which says what it is in a bubble. */
@Component({
  selector: 'app-place-marker',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <div #bubble>
      <h3>{{ name() }}</h3>
      <p>{{ text() }}</p>
    </div>
  `,
  styles: `
    /* The map takes the content out of here, into its bubble. */
    :host {
      display: none;
    }

    /* The library's bubbles are light in every theme. */
    div {
      color: #1d1a18;
      font-size: var(--type-xs);
    }

    h3 {
      font-size: var(--type-s);
    }
  `,
})
export class PlaceMarkerComponent implements OnDestroy {
  readonly map = input.required<google.maps.Map>();
  readonly at = input.required<LatLng>();
  readonly picture = input.required<MapPicture>();
  readonly name = input('');
  readonly text = input('');
  /** Written on it, where it stands for several. */
  readonly count = input<number>();
  readonly open = input(false);

  readonly pressed = output();
  readonly closed = output();

  private readonly bubble = viewChild.required<ElementRef<HTMLElement>>('bubble');
  private readonly kit = inject(MapKit);
  private readonly speech = new google.maps.InfoWindow({ disableAutoPan: true });
  private marker?: google.maps.Marker;

  constructor() {
    this.speech.addListener('closeclick', () => this.closed.emit());
    afterRenderEffect(() => {
      const count = this.count();
      const look: google.maps.MarkerOptions = {
        position: this.at(),
        icon: this.kit.icon(this.picture()),
        title: this.name(),
        label: count ? { text: `${count}`, color: '#fff', fontWeight: '700' } : null,
      };
      if (this.marker) this.marker.setOptions(look);
      else {
        this.marker = this.kit.marker(this.map(), this.picture(), look);
        this.marker.addListener('click', () => this.pressed.emit());
      }
    });
    afterRenderEffect(() => {
      this.speech.setContent(this.bubble().nativeElement);
      if (this.open()) this.speech.open({ map: this.map(), anchor: this.marker, shouldFocus: false });
      else this.speech.close();
    });
  }

  ngOnDestroy() {
    this.speech.close();
    this.marker?.setMap(null);
  }
}
