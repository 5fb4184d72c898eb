import {
  ChangeDetectionStrategy,
  Component,
  afterRenderEffect,
  computed,
  input,
  model,
  output,
  signal,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { union, without } from 'es-toolkit';
import type { LatLng } from '../../platform/position';
import { type Cluster, type MapPlace, clustersOf } from './map-places';
import { PlaceMarkerComponent } from './place-marker';

/** Markers of stores and meeting points. Overlapping ones are clustered; a tap on a cluster zooms in. */
@Component({
  selector: 'app-place-markers',
  imports: [PlaceMarkerComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @for (cluster of clusters(); track cluster.id) {
      @let place = cluster.places[0];
      @if (cluster.places.length > 1) {
        <app-place-marker
          picture="cluster"
          [map]="map()"
          [name]="namesOf(cluster)"
          [latLng]="cluster.latLng"
          [count]="cluster.places.length"
          (pressed)="zoomInto(cluster.latLng)"
        />
      } @else {
        @let isStore = place.type === 'store';
        @let isOpen = openIds().includes(place.id);
        <app-place-marker
          [picture]="isStore ? 'store' : isOpen ? 'red' : 'blue'"
          [map]="map()"
          [latLng]="place.latLng"
          [name]="isStore ? (place.name ?? '') : ('delivery-areas.fixed-point-address' | translate)"
          [text]="place.text ?? ''"
          [open]="isOpen"
          (pressed)="press(place)"
          (closed)="close(place)"
        />
      }
    }
  `,
})
export class PlaceMarkersComponent {
  readonly map = input.required<google.maps.Map>();
  readonly places = input.required<MapPlace[]>();
  /** Ids of the places whose info window is open. */
  readonly openIds = model.required<string[]>();

  readonly pressed = output<MapPlace>();

  private readonly zoom = signal(0);
  protected readonly clusters = computed(() => clustersOf(this.places(), this.zoom()));

  constructor() {
    afterRenderEffect(onCleanup => {
      const map = this.map();
      const updateZoom = () => this.zoom.set(map.getZoom() ?? 0);
      updateZoom();
      const listener = map.addListener('zoom_changed', updateZoom);
      onCleanup(() => listener.remove());
    });
  }

  protected namesOf({ places }: Cluster) {
    return places.map(({ name, text }) => name || text).join(', ');
  }

  /** Opens the info window of a store. The parent opens the window of a meeting point once its areas are loaded. */
  protected press(place: MapPlace) {
    if (place.type === 'store') this.openIds.update(ids => union(ids, [place.id]));
    this.pressed.emit(place);
  }

  protected close({ id }: MapPlace) {
    this.openIds.update(ids => without(ids, id));
  }

  protected zoomInto(center: LatLng) {
    this.map().setOptions({ center, zoom: this.zoom() + 2 });
  }
}
