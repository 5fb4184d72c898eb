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

/** Marker on a map with an info window. */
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
    /* Hides this element, because the map moves its content into an info window. */
    :host {
      display: none;
    }

    /* Uses dark text, because the map's info windows are light in every theme. */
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
  readonly latLng = input.required<LatLng>();
  readonly picture = input.required<MapPicture>();
  readonly name = input('');
  readonly text = input('');
  /** Number of places, shown on the marker of a cluster. */
  readonly count = input<number>();
  readonly open = input(false);

  readonly pressed = output();
  readonly closed = output();

  private readonly bubble = viewChild.required<ElementRef<HTMLElement>>('bubble');
  private readonly mapKit = inject(MapKit);
  private readonly infoWindow = new google.maps.InfoWindow({ disableAutoPan: true });
  private marker?: google.maps.Marker;

  constructor() {
    this.infoWindow.addListener('closeclick', () => this.closed.emit());
    afterRenderEffect(() => {
      const count = this.count();
      const options: google.maps.MarkerOptions = {
        position: this.latLng(),
        icon: this.mapKit.iconOf(this.picture()),
        title: this.name(),
        label: count ? { text: `${count}`, color: '#fff', fontWeight: '700' } : null,
      };
      if (this.marker) this.marker.setOptions(options);
      else {
        this.marker = this.mapKit.createMarker(this.map(), this.picture(), options);
        this.marker.addListener('click', () => this.pressed.emit());
      }
    });
    afterRenderEffect(() => {
      this.infoWindow.setContent(this.bubble().nativeElement);
      if (this.open()) this.infoWindow.open({ map: this.map(), anchor: this.marker, shouldFocus: false });
      else this.infoWindow.close();
    });
  }

  ngOnDestroy() {
    this.infoWindow.close();
    this.marker?.setMap(null);
  }
}
