import {
  ChangeDetectionStrategy,
  Component,
  Directive,
  ElementRef,
  OnDestroy,
  OnInit,
  afterRenderEffect,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import { outputFromObservable } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { Subject, debounceTime } from 'rxjs';
import type { LatLng } from '../../platform/position';
import { IconComponent } from '../../ui/icon';
import { Spinner } from '../../ui/spinner';
import { MapKit, type MapPicture } from './map-kit';
import type { PinHint } from './pin-hint';

/** Base class of the two pins by which customers correct an address on a map. Pins can't be moved while `busy`. */
@Directive()
abstract class AddressPin {
  readonly map = input.required<google.maps.Map>();
  readonly latLng = input.required<LatLng>();
  readonly picture = input<MapPicture>('home');
  readonly busy = input(false);
  readonly hint = input<PinHint>();

  readonly grabbed = output();
}

/** Draggable marker, for browsers. */
@Component({
  selector: 'app-marker-pin',
  imports: [Spinner, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <div #bubble role="status">
      @for (line of hint()?.lines; track $index) {
        <p [class.warning]="$first && hint()?.isWarning">{{ line }}</p>
      } @empty {
        <ion-spinner /> {{ 'new-address-modal.loading' | translate }}
      }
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
      font-weight: 600;
      text-align: center;
    }

    .warning {
      color: #c4302b;
    }

    ion-spinner {
      width: 20px;
      height: 20px;
      vertical-align: middle;
    }
  `,
})
export class MarkerPinComponent extends AddressPin implements OnInit, OnDestroy {
  readonly moved = output<LatLng>();

  private readonly bubble = viewChild.required<ElementRef<HTMLElement>>('bubble');
  private readonly mapKit = inject(MapKit);
  private readonly infoWindow = new google.maps.InfoWindow({ headerDisabled: true });
  private marker?: google.maps.Marker;

  constructor() {
    super();
    afterRenderEffect(() => {
      const busy = this.busy();
      // Moves the marker back if the new position was rejected.
      this.marker?.setOptions(busy ? { draggable: false } : { draggable: true, position: this.latLng() });
    });
    afterRenderEffect(() => {
      this.infoWindow.setContent(this.bubble().nativeElement);
      if (this.busy() || this.hint())
        this.infoWindow.open({ map: this.map(), anchor: this.marker, shouldFocus: false });
      else this.infoWindow.close();
    });
  }

  ngOnInit() {
    const marker = this.mapKit.createMarker(this.map(), this.picture(), { zIndex: 1 });
    marker.addListener('dragstart', () => this.grabbed.emit());
    marker.addListener(
      'dragend',
      ({ latLng }: google.maps.MapMouseEvent) => latLng && this.moved.emit(latLng.toJSON()),
    );
    this.marker = marker;
  }

  ngOnDestroy() {
    this.infoWindow.close();
    this.marker?.setMap(null);
  }
}

/** Smallest movement of the map that counts, in degrees (half a metre). Smaller ones come from the map's rounding. */
const minimumMove = 0.000005;

/** Pin in the centre of the map, for phones: the customer moves the map under it. */
@Component({
  selector: 'app-centre-pin',
  imports: [IconComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (hint(); as hint) {
      <div role="status">
        @for (line of hint.lines; track $index) {
          <p>{{ line }}</p>
        }
      </div>
    }
    <img [src]="'assets/map/' + picture() + '.svg'" alt="" width="50" height="50" />
    <app-icon src="assets/icons/close.svg" />
  `,
  styles: `
    :host {
      display: contents;
    }

    div {
      position: absolute;
      inset: var(--space-3) var(--space-3) auto;
      padding: var(--space-3) var(--space-4);
      border-radius: var(--corner);
      background: var(--accent);
      color: var(--accent-contrast);
      font-size: var(--type-xs);
      text-align: center;
    }

    p:first-child {
      font-weight: 700;
    }

    img,
    app-icon {
      position: absolute;
      top: 50%;
      left: 50%;
      pointer-events: none;
      translate: -50% -100%;
    }

    app-icon {
      font-size: 14px;
      translate: -50% -50%;
    }
  `,
})
export class CentrePinComponent extends AddressPin implements OnInit, OnDestroy {
  private readonly centerChanges = new Subject<LatLng>();
  /** Emits the new position one second after the last movement. */
  readonly moved = outputFromObservable(this.centerChanges.pipe(debounceTime(1000)));

  private listeners: google.maps.MapsEventListener[] = [];

  constructor() {
    super();
    afterRenderEffect(() => {
      const busy = this.busy();
      this.map().setOptions(busy ? { draggable: false } : { draggable: true, center: this.latLng() });
    });
  }

  ngOnInit() {
    const map = this.map();
    this.listeners = [
      map.addListener('dragstart', () => this.grabbed.emit()),
      map.addListener('dragend', () => this.centerChanges.next(map.getCenter()!.toJSON())),
      // Zooming with two fingers may also move the centre.
      map.addListener('idle', () => this.onMapIdle(map.getCenter()!.toJSON())),
    ];
  }

  private onMapIdle(center: LatLng) {
    const { lat, lng } = this.latLng();
    const hasMoved = Math.max(Math.abs(center.lat - lat), Math.abs(center.lng - lng)) > minimumMove;
    if (!hasMoved || this.busy()) return;
    this.grabbed.emit();
    this.centerChanges.next(center);
  }

  ngOnDestroy() {
    this.listeners.forEach(listener => listener.remove());
    this.map().setOptions({ draggable: true });
  }
}
